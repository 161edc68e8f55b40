#pragma once

#include "config/source/TableCompiler.h"

namespace config {

/// What is wrong with tables that can be read: numbers that lead nowhere, texts missing in a language, rows that the
/// code asks for and nobody wrote, and what breaks the rules of the game. Includes what the compiler found.
Findings CheckTables(TableCompiler& compiler);

/// Collects findings with the place of the row that each is about.
class TableReport {
public:
    TableReport(const TableCompiler& compiler, const Tables& tables) : m_Compiler(compiler), m_Tables(tables) {}

    /// Also adds the row's name, as in "TbCard 1001:matchstick, CardSkill1: ...".
    void Add(const std::string& table, const void* row, const std::string& column, const std::string& text);
    /// About a table as a whole.
    void Add(const std::string& table, const std::string& text);

    Findings findings;

private:
    const TableCompiler& m_Compiler;
    const Tables& m_Tables;
};

/// The game's own rules, table by table; these two are called by `CheckTables`.
void CheckGameRules(const Tables& tables, TableReport& report);
/// Buffs, skills, effects and what their texts fill in.
void CheckAbilities(const Tables& tables, TableReport& report);

bool IsWholeNumber(const std::string& text);
/// What stands in braces in a text, with one or two on each side: "buff2", "holyShield". What isn't closed is left out.
std::vector<std::string> BracedWords(const std::string& text);

}  // namespace config
