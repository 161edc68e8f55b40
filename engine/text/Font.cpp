#include "engine/text/Font.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <unistd.h>

#include <map>

#include "engine/core/Log.h"
#include "engine/text/FontFile.h"

namespace engine {

namespace {

std::string TheFolder;
std::map<std::string, std::shared_ptr<Font>, std::less<>> Fonts;

bool Exists(const std::string& path) {
    return access(path.c_str(), R_OK) == 0;
}

/// Beside the program, or beside one of the folders it lies in, as with tests.
std::string FindFolder() {
    char* base = SDL_GetBasePath();
    std::string place = base ? base : "./";
    SDL_free(base);
    for (int level = 0; level < 3; ++level, place += "../") {
        if (Exists(place + "content/fonts")) return place + "content/fonts";
    }
    return "content/fonts";
}

std::shared_ptr<Font> Make(std::string_view name) {
    struct Source {
        const char* file;
        float weight;
    };
    const Source lilita{"lilita-one-latin-400-normal.woff", 0},
        kuaile{"zcool-kuaile-chinese-simplified-400-normal.woff", 0.012f},
        notoLatin{"noto-sans-sc-latin-700-normal.woff", 0}, noto{"noto-sans-sc-chinese-simplified-700-normal.woff", 0};
    std::vector<Source> sources;
    if (name == "Title") {
        sources = {lilita, kuaile, noto, notoLatin};
    } else if (name == "Text") {
        sources = {notoLatin, noto};
    } else {
        Log::Write(LogLevel::Warning, "There is no font '" + std::string(name) + "', 'Text' is taken");
        return Font::Named("Text");
    }
    std::vector<std::shared_ptr<FontFile>> files;
    static std::map<std::string, std::weak_ptr<FontFile>> known;
    const auto add = [&](const std::string& path, int face, float weight) {
        if (!Exists(path)) return;
        auto file = known[path].lock();
        if (!file) known[path] = file = std::make_shared<FontFile>(path, face, weight);
        files.push_back(std::move(file));
    };
    for (const auto& source : sources) add(Font::Folder() + "/" + source.file, 0, source.weight);
    // Complete, but large: only for characters that the others lack. Its third face is the simplified Chinese one.
    add("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, 0);
    if (files.empty()) files.push_back(std::make_shared<FontFile>(Font::Folder() + "/" + sources[0].file));
    return std::make_shared<Font>(std::string(name), std::move(files));
}

}  // namespace

Font::Font(std::string name, std::vector<std::shared_ptr<FontFile>> files)
    : m_Name(std::move(name)), m_Files(std::move(files)), m_CapHeight(m_Files.front()->CapHeight()) {}

Font::~Font() = default;

std::shared_ptr<Font> Font::Named(std::string_view name) {
    const auto known = Fonts.find(name);
    if (known != Fonts.end()) return known->second;
    return Fonts[std::string(name)] = Make(name);
}

const std::string& Font::Folder() {
    if (TheFolder.empty()) TheFolder = FindFolder();
    return TheFolder;
}

Font::Glyph Font::Find(char32_t character) const {
    for (const auto& file : m_Files) {
        if (const unsigned index = file->Find(character)) return {file.get(), index};
    }
    return {m_Files.back().get(), 0};
}

bool Font::Has(char32_t character) const {
    return Find(character).index != 0;
}

float Font::LineHeight() const {
    return 1.25f;
}

// Capital letters and digits stand in the middle of their line, so a label in the middle of a button looks centred.
float Font::Ascent() const {
    return (LineHeight() + m_CapHeight) / 2;
}

}  // namespace engine
