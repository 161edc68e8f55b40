#pragma once

#include <string>
#include <typeinfo>

namespace engine {

/// The name of a class as its source writes it, "game::PokerManager".
std::string FullNameOf(const std::type_info& type);
/// The same without what it stands in, "PokerManager".
std::string SimpleNameOf(const std::type_info& type);

/// What a linker's symbol means; the symbol itself when it is no C++ name.
std::string Demangled(const char* symbol);

}  // namespace engine
