#include "config/Row.h"

#include <fmt/format.h>

namespace config {

namespace {

void Print(std::string& out, const engine::Type& type, const void* value) {
    using Kind = engine::Type::Kind;
    switch (type.kind) {
        case Kind::Bool:
            out += *static_cast<const bool*>(value) ? "True" : "False";
            break;
        case Kind::Int: {
            const auto& number = static_cast<const engine::IntType&>(type);
            out += number.names ? number.names->NameOf(number.Get(value)) : std::to_string(number.Get(value));
            break;
        }
        case Kind::Float:
            out += fmt::format("{}", *static_cast<const float*>(value));
            break;
        case Kind::Text:
            out += *static_cast<const std::string*>(value);
            break;
        case Kind::List: {
            const auto& list = static_cast<const engine::ListType&>(type);
            const char* mark = "[";
            if (!list.Size(value)) out += mark;
            list.Each(value, [&](const void* item) {
                out += std::exchange(mark, ",");
                Print(out, list.Item(), item);
            });
            out += ']';
            break;
        }
        case Kind::Record:
            out += "{ ";
            for (const engine::Field& field : static_cast<const engine::RecordType&>(type).Fields()) {
                out += field.name + ":";
                Print(out, field.type(), field.In(value));
                out += ',';
            }
            out += '}';
            break;
        default:
            break;
    }
}

}  // namespace

std::string ToString(const engine::RecordType& type, const void* row) {
    std::string text;
    Print(text, type, row);
    return text;
}

}  // namespace config
