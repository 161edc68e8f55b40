#!/usr/bin/env python3
"""Finds in the C++ sources what the compiler lets pass and what breaks at run time.

    sources.py FOLDER...      prints file:line: complaint, and fails when there is one

1. g++ 12 destroys temporaries twice when a statement holds `co_await` and also makes
     - a lambda that captures by value,
     - a braced value of a class without constructor (also as a default argument of what it calls),
     - an object in a branch of `?:`,
     - a `throw` or a `new`.
   Name the value first and move it in. Harmless are classes with a constructor, structs that hold only numbers,
   captures by reference, and `?:` between numbers or between names.
2. `co_await` in the condition of `if`, `while`, `for` or `switch`: g++ 12 hands it a wrong flow when this one has no
   local variable. Name the result first: `if (const bool yes = co_await Ask())` will do.
3. A coroutine lambda with captures: they are gone after its first wait. Hand them over as parameters.
4. A `Scope::Use` that lives across a `co_await`: what runs meanwhile would belong to that scope too.
5. `#include "../`: it goes round the order of the layers.
6. A header that includes one from a folder further down in the list of their `README.md`, as `game/` has one.

It reads words, not types, and looks up what the sources say of a class or a function by its bare name.
`sources_test.py` shows what it finds and what it lets pass.
"""
import re
import sys
from collections import defaultdict
from pathlib import Path

TOKEN = re.compile(r'''
    (?P<skip> //[^\n]* | /\*.*?\*/ | ^[ \t]*\#(?:[^\n]*\\\n)*[^\n]* | \s+ )
  | (?P<text> (?:u8|[uUL])?R"(?P<mark>[^(\s]*)\(.*?\)(?P=mark)" | (?:u8|[uUL])?"(?:\\.|[^"\\\n])*" )
  | (?P<number> (?:u8|[uUL])?'(?:\\.|[^'\\\n])+' | \.?\d(?:'?[\w.])* )
  | (?P<word> [A-Za-z_]\w* )
  | ::|->|&&|\|\||[=!<>+\-*/|&]= | .
''', re.VERBOSE | re.DOTALL | re.MULTILINE)

SCALARS = set('''bool char short int long unsigned signed float double size_t ptrdiff_t byte string_view nullptr_t
    int8_t int16_t int32_t int64_t uint8_t uint16_t uint32_t uint64_t'''.split())
CONTROL = {'if', 'while', 'switch', 'for', 'constexpr'}
WAITS = {'co_await', 'co_yield', 'co_return'}
OPEN, CLOSE = {'(': ')', '[': ']', '{': '}'}, {')', ']', '}'}


def is_word(token):
    return token[0].isalpha() or token[0] == '_'


class Source:
    """The tokens of a file; texts are all `""`, characters and numbers all `0`."""

    def __init__(self, name, code):
        self.name = name
        self.tokens, self.lines = [], []
        self.closer, self.opener = {}, {}  # of each bracket, where its partner stands
        line, last, opened = 1, 0, []
        for match in TOKEN.finditer(code):
            if match['skip']:
                continue
            line += code.count('\n', last, match.start())
            last = match.start()
            token = '""' if match['text'] else '0' if match['number'] else match[0]
            if token in OPEN:
                opened.append(len(self.tokens))
            elif token in CLOSE and opened:
                self.opener[len(self.tokens)] = opened[-1]
                self.closer[opened.pop()] = len(self.tokens)
            self.tokens.append(token)
            self.lines.append(line)
        self.tokens.append(';')  # so that every statement ends, and looking one token ahead is safe
        self.lines.append(line)

    def before_angles(self, at):
        """The token before a `<...>` that ends at this one."""
        depth = 0
        while at > 0:
            depth += {'>': 1, '<': -1}.get(self.tokens[at], 0)
            at -= 1
            if depth == 0:
                break
        return at

    def type_before(self, at):
        """The bare name of the type written up to this token, and where it begins; '*' for pointers, '' for none."""
        if self.tokens[at] in ('*', '&'):
            return '*', at
        if self.tokens[at] == '>':
            at = self.before_angles(at)
        return (self.tokens[at], at) if is_word(self.tokens[at]) else ('', at)

    def is_lambda(self, at):
        """Whether this `[` begins a lambda, not an index, an attribute or names for the members of a value."""
        before = self.tokens[at - 1] if at else ';'
        if before in ('&', '&&') and self.tokens[at - 2] == 'auto':
            return False
        return (self.tokens[at] == '[' and before not in (')', ']', '[', '""') and self.tokens[at + 1] != '['
                and (not is_word(before) or before in WAITS | {'return'}))

    def body_of_lambda(self, at):
        """Where the `{` of the lambda stands that begins at this `[`."""
        at = self.closer.get(at, at) + 1
        while self.tokens[at] not in ('{', ';'):
            at = self.closer.get(at, at) + 1
        return at

    def is_value(self, at):
        """Whether this `{` begins a braced value, not a block."""
        before = self.tokens[at - 1] if at else ';'
        if before == '{':
            return self.is_value(at - 1)
        if before in (';', '}', ')', ':', ']', 'else', 'do', 'try', 'const', 'noexcept', 'override', 'mutable', 'final'):
            return False
        if not is_word(before) and before != '>':
            return True
        if before in WAITS | {'return'}:
            return True
        while is_word(self.tokens[at - 1]) or self.tokens[at - 1] in ('>', '::', ':', ',', '*', '&'):
            at = self.before_angles(at - 1) + 1 if self.tokens[at - 1] == '>' else at - 1
            if self.tokens[at] in ('struct', 'class', 'union', 'enum', 'namespace'):
                return False
        return not (self.tokens[at - 1] == '->' and self.tokens[at - 2] in (')', 'mutable', 'noexcept'))

    def statement_around(self, at):
        """The first token of the full expression that this one belongs to, and the one behind its last."""
        begin = at
        while begin > 0:
            token = self.tokens[begin - 1]
            if token == ';' or token == '{' and not self.is_value(begin - 1):
                break
            if token == '(' and self.tokens[begin - 2] in CONTROL or \
                    token == ')' and self.tokens[self.opener.get(begin - 1, 1) - 1] in CONTROL:
                break
            if token == '}' and not self.is_value(self.opener.get(begin - 1, 0)) and \
                    self.tokens[begin] not in (')', ',', '.', '(', ']', '}'):
                break
            begin = self.opener.get(begin - 1, begin - 1)
        end = begin
        while self.tokens[end] != ';' and self.tokens[end] not in CLOSE:
            if self.tokens[end] == '{' and end > at and not self.is_value(end):
                break
            if self.is_lambda(end):
                end = self.body_of_lambda(end)
            end = self.closer.get(end, end) + 1
        return begin, end

    def arguments(self, at):
        """The (begin, end) of each argument or parameter behind this `(`."""
        found, begin, end = [], at + 1, self.closer.get(at, at + 1)
        place = begin
        while place < end:
            token = self.tokens[place]
            if token == ',':
                found.append((begin, place))
                begin = place + 1
            elif token == '<' and self.tokens[place - 1] != 'operator':
                closing = place
                while closing < end and self.tokens[closing] not in ('(', '{', ';', '>', '&&', '||'):
                    closing += 1
                place = closing if self.tokens[closing] == '>' else place
            place = self.closer.get(place, place) + 1
        return found + [(begin, end)] if begin < end else found

    def waits_in_condition(self, at):
        """Whether the condition of this `if`, `while`, `for` or `switch` holds `co_await` and declares no variable."""
        begin, end = at + 2, self.closer.get(at + 1, at)
        if self.tokens[at + 1] != '(':
            return False
        parts = [begin]  # that the semicolons make
        place = begin
        while place < end:
            if self.tokens[place] == ';':
                parts.append(place + 1)
            place = self.closer.get(place, place) + 1
        if self.tokens[at] == 'for':
            if len(parts) < 3:
                return False  # over the elements of a list
            begin, end = parts[1], parts[2] - 1
        else:
            begin = parts[-1]
        place, waits = begin, False
        while place < end:
            if self.is_lambda(place):
                place = self.closer.get(self.body_of_lambda(place), end)
            elif self.tokens[place] == '=' and place - begin > 1 and self.type_before(place - 2)[0]:
                return False
            waits = waits or self.tokens[place] == 'co_await'
            place += 1
        return waits


class Tree:
    """What all sources together say of classes and functions, by bare name."""

    def __init__(self, sources):
        self.sources = sources
        self.members = defaultdict(list)  # of each class without constructor, the types of its members
        self.built = set()  # the classes with one
        self.alias = {}
        self.scalars = set(SCALARS)
        self.parameters = defaultdict(list)  # of each function, lists of (type, has a braced default, place)
        for source in sources:
            for at, token in enumerate(source.tokens[:-2]):
                following = source.tokens[at + 1]
                if token == 'enum':
                    self.scalars.add(source.tokens[at + 2] if following in ('class', 'struct') else following)
                elif token in ('struct', 'class') and source.tokens[at - 1] not in ('enum', '<', ','):
                    self.read_class(source, at)
                elif token == 'using' and source.tokens[at + 2] == '=':
                    self.alias[following] = source.type_before(source.tokens.index(';', at) - 1)[0]
                elif following == '(' and is_word(token) and at:
                    self.read_function(source, at)

    def read_class(self, source, at):
        place = at + 1
        while source.tokens[place + 1] == '::':
            place += 2
        name = source.tokens[place]
        while source.tokens[place] not in ('{', ';', '(', ')', '>', '='):
            place += 1
        if source.tokens[place] != '{':
            return
        end = source.closer.get(place, place)
        # What stands before the name of each member, and whether a constructor or something hidden is among them.
        types, begin = [], place + 1
        bases = source.tokens[source.tokens.index(name, at) + 1:place]
        types += [word for word in bases if is_word(word) and word not in ('public', 'final', 'std')]
        built = source.tokens[at] == 'class'
        place += 1
        while place < end:
            token = source.tokens[place]
            if token in ('private', 'protected', 'virtual') or \
                    token == name and source.tokens[place + 1] == '(' and source.tokens[place - 1] != '~':
                built = True
            if token in ('=', '{', ';', '('):
                first = source.tokens[begin]
                if token != '(' and first not in ('using', 'static', 'friend', 'struct', 'class', 'enum', 'template') \
                        and place - begin > 1:
                    types.append(source.type_before(place - 2)[0])
                while source.tokens[place] != ';' and place < end:
                    if source.tokens[place] == '{' and token == '(':
                        place = source.closer.get(place, place)
                        break
                    place = source.closer.get(place, place) + 1
                begin = place + 1
            elif token == ':' and source.tokens[place - 1] in ('public', 'private', 'protected'):
                begin = place + 1
            place += 1
        if built:
            self.built.add(name)
        else:
            self.members[name].append(types)

    def read_function(self, source, at):
        if not (is_word(source.tokens[at - 1]) or source.tokens[at - 1] in ('>', '&', '*', '::', '}', ';', ':', '{')) \
                or source.tokens[at - 1] in WAITS | {'return', 'new', 'else'}:
            return
        parameters = []
        for begin, end in source.arguments(at + 1):
            tokens = source.tokens[begin:end]
            head = begin + tokens.index('=') if '=' in tokens else end
            if head - begin < 2:
                return
            kind = source.type_before(head - 2)[0]
            if source.tokens[head - 2] == '&':
                kind = source.type_before(head - 3)[0]
            parameters.append((kind, '{' in source.tokens[head:end], f'{source.name}:{source.lines[at]}'))
        self.parameters[source.tokens[at]].append(parameters)

    def is_harmless(self, kind, unknown=True, seen=()):
        """Whether a braced value of this type may stand beside `co_await`."""
        kind = self.alias.get(kind, kind)
        if kind == '*' or kind in self.scalars or kind in seen:
            return True
        if kind in self.members:
            return all(self.is_harmless_member(member, (*seen, kind))
                       for members in self.members[kind] for member in members)
        return kind in self.built or (unknown and kind != 'array')

    def is_harmless_member(self, kind, seen):
        """Whether a member of this type has nothing to destroy."""
        kind = self.alias.get(kind, kind)
        if kind == '*' or kind in self.scalars or kind in seen:
            return True
        return kind in self.members and self.is_harmless(kind, False, seen)

    # The checks. Each gives (place, complaint).

    def captures(self, source, at):
        """Captures by value of the lambda at this `[`; references and `this` have nothing to destroy."""
        for begin, stop in source.arguments(at):
            words = source.tokens[begin:stop]
            if words[0] != '&' and words != ['this']:
                yield words[0]

    def check_statement(self, source, begin, end):
        at = begin
        while at < end:
            token = source.tokens[at]
            if source.is_lambda(at):
                if any(self.captures(source, at)):
                    yield at, 'a lambda that captures by value'
                at = source.closer.get(source.body_of_lambda(at), end)
            elif token == '{' and not self.is_harmless_value(source, at):
                yield at, 'a braced value without constructor'
            elif token == '?' and not self.is_harmless_choice(source, at, end):
                yield at, 'an object in a branch of ?:'
            elif token in ('throw', 'new'):
                yield at, f'a {token}'
            elif token == '(' and is_word(source.tokens[at - 1]):
                given = len(source.arguments(at))
                for parameters in self.parameters.get(source.tokens[at - 1], ()):
                    for kind, braced, place in parameters[given:]:
                        if braced and not self.is_harmless(kind):
                            yield at, f'the default argument {kind}{{}} of {place}'
            at += 1

    def is_harmless_value(self, source, at):
        before = source.tokens[at - 1]
        if before == '{':
            return True  # the outer one decides
        if is_word(before) and before not in WAITS | {'return'} or before == '>':
            kind, place = source.type_before(at - 1)
            declared = source.type_before(place - 1)[0] if before != '>' else ''
            if declared and declared not in WAITS | {'return', 'new', 'else'}:
                kind = declared  # `Type name{...}`
            return self.is_harmless(kind)
        if before == '=' and is_word(source.tokens[at - 2]):
            return self.is_harmless(source.type_before(at - 3)[0], False)  # `Type name = {...}`
        # An argument: what do the functions of that name take there?
        opening = at - 1
        while opening >= 0 and source.tokens[opening] not in ('(', '{', ';'):
            opening = source.opener.get(opening, opening) - 1
        arguments = source.arguments(opening) if source.tokens[opening] == '(' else []
        number = next((i for i, (begin, _) in enumerate(arguments) if begin == at), None)
        known = [parameters[number][0] for parameters in self.parameters.get(source.tokens[opening - 1], ())
                 if number is not None and number < len(parameters)]
        return bool(known) and all(self.is_harmless(kind) for kind in known)

    def is_harmless_choice(self, source, at, end):
        branches, begin, place, depth = [], at + 1, at + 1, 0
        while place < end and source.tokens[place] not in CLOSE | {',', ';'}:
            depth += source.tokens[place] == '?'
            if source.tokens[place] == ':':
                if depth == 0:
                    branches.append(source.tokens[begin:place])
                    begin = place + 1
                depth = max(0, depth - 1)
            place = source.closer.get(place, place) + 1
        branches.append(source.tokens[begin:place])
        numbers = {'0', 'true', 'false', 'nullptr', '-', '+', '!'}
        if any(branch[0] in numbers or branch[0] == 'static_cast' for branch in branches if branch):
            return True
        if all(branch == ['""'] for branch in branches):
            return True
        return not any(token in ('(', '{', '""') for branch in branches for token in branch)

    def complaints(self, source):
        told = set()
        for at, token in enumerate(source.tokens):
            if token in ('co_await', 'co_yield') and source.tokens[at - 1] != 'operator':
                begin, end = source.statement_around(at)
                for place, what in self.check_statement(source, begin, end):
                    if place not in told:
                        told.add(place)
                        yield source.lines[place], f'{what} in a statement with co_await: name it first, then move it in'
            elif token in ('if', 'while', 'for', 'switch') and source.waits_in_condition(at):
                yield source.lines[at], 'co_await in a condition: name its result first'
            elif source.is_lambda(at) and source.closer.get(at, at) > at + 1:
                place = source.body_of_lambda(at)
                end = source.closer.get(place, place)
                while place < end:
                    if source.is_lambda(place):
                        place = source.closer.get(source.body_of_lambda(place), place)
                    if source.tokens[place] in WAITS:
                        yield source.lines[at], 'a coroutine lambda with captures: hand them over as parameters'
                        break
                    place += 1
            elif source.tokens[at:at + 3] == ['Scope', '::', 'Use'] and is_word(source.tokens[at + 3]) and \
                    self.lives_across_wait(source, at):
                yield source.lines[at], 'a Scope::Use that lives across a co_await: give it a block of its own'

    def lives_across_wait(self, source, at):
        """Whether a `co_await` follows in the block around this place."""
        depth = 0
        while depth >= 0 and at < len(source.tokens):
            if source.is_lambda(at):
                at = source.closer.get(source.body_of_lambda(at), at) + 1
                continue
            if source.tokens[at] == 'co_await':
                return True
            depth += {'{': 1, '}': -1}.get(source.tokens[at], 0)
            at += 1
        return False


def upward_includes(name, code, orders):
    """The lines of a header that include something from above its own floor."""
    top, _, rest = name.partition('/')
    order = orders.get(top, [])
    floor = rest.partition('/')[0]
    for number, line in enumerate(code.splitlines(), 1):
        included = re.match(rf'#include "{top}/(\w+)/', line)
        if name.endswith('.h') and included and floor in order and included[1] in order and \
                order.index(included[1]) > order.index(floor):
            yield number, f'a header of {floor}/ that includes {included[1]}/: see {top}/README.md'


def check(files, orders={}):
    """The complaints about {name: code}, as texts; `orders` lists the floors of a folder, the lowest first."""
    tree = Tree([Source(name, code) for name, code in files.items()])
    found = []
    for source in tree.sources:
        found += [(source.name, line, what) for line, what in tree.complaints(source)]
        for number, line in enumerate(files[source.name].splitlines(), 1):
            if re.match(r'\s*#\s*include\s*"\.\./', line):
                found.append((source.name, number, 'an include that goes up: name the file from the top folder'))
        found += [(source.name, *complaint) for complaint in upward_includes(source.name, files[source.name], orders)]
    return [f'{name}:{line}: {what}' for name, line, what in sorted(found)]


def main(folders):
    files = {str(path): path.read_text(encoding='utf-8') for folder in folders
             for path in sorted(Path(folder).rglob('*')) if path.suffix in ('.h', '.cpp')}
    maps = {folder: Path(folder, 'README.md') for folder in folders}
    orders = {folder: re.findall(r'^\| `(\w+)/` \|', text.read_text(encoding='utf-8'), re.MULTILINE)
              for folder, text in maps.items() if text.exists()}
    found = check(files, orders)
    print('\n'.join(found) or f'{len(files)} sources are fine')
    return 1 if found or not files else 0


if __name__ == '__main__':
    sys.exit(main(sys.argv[1:]))
