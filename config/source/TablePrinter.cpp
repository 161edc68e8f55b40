/*
 * Turns a single row, or the column list of a table, into plain text, working from the field
 * descriptions in Tables::Info rather than from the row types. DescribeRow finds the row by its
 * key as text, drops the columns that equal the sample row, and lets MeaningOf add what a number
 * or a string of digits refers to; for that, MeaningOf looks into other tables through FindRow and
 * FindText. Rows are passed as const void*, so a pointer has to travel with the Info of its own
 * table. Nothing is cached: a lookup walks its table from the start.
 */
#include "config/source/TablePrinter.h"

#include <fmt/format.h>

#include "config/source/References.h"

namespace config {

namespace {

const Tables::Info& Need(const std::string& table) {
    const Tables::Info* info = Tables::InfoOf(table);
    if (!info) throw engine::Error("there is no table " + table);
    return *info;
}

/// The text whose number a plain text column holds, as columns do that are written in both languages; or null.
const LanguageRow* TextIn(const Tables& tables, const std::string& digits) {
    const bool isId = digits.size() == 10 && digits.find_first_not_of("0123456789") == std::string::npos;
    return isId ? FindText(tables, std::stoi(digits)) : nullptr;
}

/// A row's first text that isn't empty: mostly its name.
std::string NameOfRow(const Tables& tables, const std::string& table, const std::string& key) {
    const void* row = FindRow(tables, table, key);
    if (!row) return "(no such row)";
    for (const engine::Field& field : Need(table).row->Fields()) {
        if (field.type().kind != engine::Type::Kind::Text) continue;
        const auto& name = *static_cast<const std::string*>(field.In(row));
        // The first filled text decides, even if it is the key column. With no filled text at all
        // the result is empty, which differs from the marker for a missing row.
        if (name.empty()) continue;
        const LanguageRow* text = TextIn(tables, name);
        return text ? text->English : name;
    }
    return "";
}

/// What a number, a list of numbers or a text of digits stands for.
std::string MeaningOf(const Tables& tables, const engine::Field& field, const Tables::Info& info, const void* row) {
    const void* value = field.In(row);
    // Types are compared by address, so only plain string, int and list of int get a meaning. A
    // column of another type, such as an int with member names, leaves ids empty and adds nothing.
    if (&field.type() == &engine::TypeOf<std::string>()) {
        const auto& word = *static_cast<const std::string*>(value);
        // A language text is tried before the note, so ten digits that match a text id are shown
        // as that text even in a column that refers to a table.
        if (const LanguageRow* text = TextIn(tables, word)) return "  " + text->English + " | " + text->Schinese;
        return Tables::InfoOf(field.note) && !word.empty()
                   ? fmt::format("  {} {}", field.note, NameOfRow(tables, field.note, word))
                   : "";
    }
    std::vector<int> ids;
    if (&field.type() == &engine::TypeOf<int>()) {
        ids = {*static_cast<const int*>(value)};
    } else if (&field.type() == &engine::TypeOf<std::vector<int>>()) {
        ids = *static_cast<const std::vector<int>*>(value);
    }
    std::string meaning;
    const std::string table = TableOf(field, *info.row, row);
    for (const int id : ids) {
        if (field.note == "text") {
            const LanguageRow* text = FindText(tables, id);
            meaning += text ? "  " + text->English + " | " + text->Schinese : "  (no such text)";
        } else if (const auto* names = EnumOf(field.note)) {
            meaning += "  " + names->NameOf(id);
        } else if (!table.empty() && id) {
            // Zero counts as no reference and adds nothing here, whereas the text and enum
            // branches above show a zero too.
            meaning += fmt::format("  {} {}", table, NameOfRow(tables, table, std::to_string(id)));
        }
    }
    return meaning;
}

}  // namespace

// Tables with an "English" column are taken for language tables, and the cast relies on that:
// their rows must be LanguageRow. If two of them hold the id, the one earlier in Tables::All()
// wins.
const LanguageRow* FindText(const Tables& tables, int id) {
    for (const Tables::Info& info : Tables::All()) {
        if (!info.row->Find("English")) continue;
        if (const void* row = FindRow(tables, info.name, std::to_string(id)))
            return static_cast<const LanguageRow*>(row);
    }
    return nullptr;
}

std::string KeyOf(const Tables::Info& table, const void* row) {
    const engine::Type& type = table.key->type();
    const void* key = table.key->In(row);
    if (type.kind == engine::Type::Kind::Text) return *static_cast<const std::string*>(key);
    // Whatever isn't text is treated as an IntType, so a key column has to be one of the two.
    const auto& number = static_cast<const engine::IntType&>(type);
    return number.names ? number.names->NameOf(number.Get(key)) : std::to_string(number.Get(key));
}

const void* FindRow(const Tables& tables, const std::string& table, const std::string& key) {
    const Tables::Info& info = Need(table);
    const TableBase* rows = tables.Find(table);
    for (std::size_t i = 0; rows && i < rows->Count(); ++i) {
        // Keys are compared as text in the form KeyOf gives: "7" finds row 7 but "007" doesn't,
        // and an enum key is found by its member name.
        if (KeyOf(info, rows->RowAt(i)) == key) return rows->RowAt(i);
    }
    return nullptr;
}

std::string DescribeRow(const Tables& tables, const std::string& table, const std::string& key) {
    if (table == "text") {
        for (const Tables::Info& info : Tables::All()) {
            if (!info.row->Find("English")) continue;
            if (FindRow(tables, info.name, key)) return DescribeRow(tables, info.name, key);
        }
        throw engine::Error("there is no text " + key);
    }
    const Tables::Info& info = Need(table);
    const void* row = FindRow(tables, table, key);
    if (!row) throw engine::Error(table + " has no row " + key);
    std::string text = fmt::format("{} {}\n", table, key);
    for (const engine::Field& field : info.row->Fields()) {
        const engine::Json value = engine::ToJson(field.type(), field.In(row));
        // A column that equals the sample row is left out, even if a source spelled that value
        // out. Comparing the JSON forms lets one test serve every column type.
        if (value == engine::ToJson(field.type(), field.In(info.row->Sample()))) continue;
        std::string shown = value.IsText() ? value.AsText() : value.Write();
        if (field.type().kind == engine::Type::Kind::Int) {
            if (const auto* names = static_cast<const engine::IntType&>(field.type()).names) {
                shown = names->NameOf(value.AsInt());
            }
        }
        text += fmt::format("  {:<22} {}{}\n", field.name, shown, MeaningOf(tables, field, info, row));
    }
    return text;
}

std::string DescribeColumns(const std::string& table) {
    const Tables::Info& info = Need(table);
    std::string text;
    for (const engine::Field& field : info.row->Fields()) {
        const engine::Type* type = &field.type();
        const bool list = type->kind == engine::Type::Kind::List;
        // For a list the item type is described, so a list of plain ints reads "list of whole
        // number".
        if (list) type = &static_cast<const engine::ListType*>(type)->Item();
        std::string what = "text";
        if (type->kind == engine::Type::Kind::Int) {
            const auto* names = static_cast<const engine::IntType*>(type)->names;
            what = names ? names->Name() : "whole number";
        } else if (type->kind == engine::Type::Kind::Float) {
            what = "number";
        } else if (type->kind == engine::Type::Kind::Bool) {
            what = "1 or 0";
        } else if (type->kind == engine::Type::Kind::Record) {
            what = "place";
        }
        // From here the note may replace what the type gave, and a later match overwrites an
        // earlier one, so the order of these tests matters. A note "by Kind", for example, ends as
        // "a row of the table that Kind says".
        if (field.note == "picture") what = "name of a picture";
        if (field.note == "text") what = "text in both languages";
        if (field.note.starts_with('=')) what = "text; left out, the English one of " + field.note.substr(1);
        if (Tables::InfoOf(field.note) || EnumOf(field.note)) what = field.note;
        if (field.note.starts_with("by ")) what = "a row of the table that " + field.note.substr(3) + " says";
        if (field.note == "LootPool") what = "a PoolId of TBLootPool";
        text += fmt::format("{:<22} {}{}{}\n", field.name, list ? "list of " : "", what,
                            &field == info.key ? " (key)" : "");
    }
    return text;
}

}  // namespace config
