#!/usr/bin/env python3
"""Finds texts that layouts and code ask for by number and that no table has.

    texts.py TABLES FOLDER...      prints file:line: complaint, and fails when there is one

In layouts these are the numbers in text=, hint=, tip= and options=; those below 10000 are digits that code replaces. In
C++ it is a number given to something whose name speaks of a text: `Localization_Lock = "20068"`,
`OpenTipsLocalization(20025`, `GetString("20142"`, `TitleId = 90001`.
"""
import re
import sys
from pathlib import Path

ROW = re.compile(r'\s*(\d+)\s+"')
LAYOUT = re.compile(r'\b(?:text|hint|tip|options)="([^"]*)"')
CODE = re.compile(r'\b\w*(?:Localization|Localize|GetString|Tips|TitleId|TextId|WordId|ConfirmId|CancelId)\w*'
                  r'\s*[({=]\s*"?(\d{3,6})\b')


def known_texts(folder):
    texts = set()
    for file in Path(folder).rglob('*.txt'):
        is_text = False
        for line in file.read_text(encoding='utf-8').splitlines():
            if line.startswith('['):
                is_text = line.startswith('[TbLanguage_')
            elif is_text and (row := ROW.match(line)):
                texts.add(row[1])
    return texts


def asked_for(file):
    for number, line in enumerate(file.read_text(encoding='utf-8').splitlines(), 1):
        if file.suffix == '.xml':
            words = [word for value in LAYOUT.findall(line) for word in re.split('[|,]', value)]
            yield from ((number, word) for word in words if re.fullmatch(r'\d{5,}', word))
        else:
            yield from ((number, word) for word in CODE.findall(line))


def main(tables, *folders):
    texts = known_texts(tables)
    complaints = []
    for folder in folders:
        for file in sorted(Path(folder).rglob('*')):
            if file.suffix not in ('.xml', '.cpp', '.h'):
                continue
            complaints += [f'{file}:{line}: there is no text {text}' for line, text in asked_for(file) if text not in texts]
    print(*complaints, sep='\n', end='\n' if complaints else '')
    return len(complaints) > 0


if __name__ == '__main__':
    sys.exit(main(*sys.argv[1:]))
