/*
 * Holds, parses and writes JSON values. Parsing runs the library's event parser over the text: a
 * Builder keeps a stack of the arrays and objects still open, hands each finished value to the one
 * around it, and leaves the outermost in root. Parse then returns root or turns the noted problem
 * into an Error with its place. Writing walks the finished tree recursively and appends to one
 * string. Objects are plain lists of members, so order is kept and a lookup by name is a linear
 * search.
 */
#include "engine/data/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <unordered_map>

#include <nlohmann/json.hpp>

#include "engine/core/Error.h"
#include "engine/data/Text.h"

namespace engine {

Json::Json() = default;
Json::Json(double value) : m_Value(value) {}
Json::Json(std::string value) : m_Value(std::move(value)) {}
Json::Json(std::string_view value) : m_Value(std::string(value)) {}
Json::Json(const char* value) : m_Value(std::string(value)) {}
Json::Json(Array items) : m_Value(std::move(items)) {}
Json::Json(Object members) : m_Value(std::move(members)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;
bool Json::operator==(const Json& other) const = default;

const char* Json::KindName() const {
    // The names stand in the order of the variant's alternatives, as index() picks one; a new
    // alternative needs its name at the same position.
    static constexpr const char* names[] = {"null", "bool", "whole number", "fraction", "text", "array", "object"};
    return names[m_Value.index()];
}

// The getters below come through here, so a wrong kind gives one form of message: "a JSON value is
// text where an array is expected".
template <class T>
const T& Json::As(const char* wanted) const {
    if (const T* value = std::get_if<T>(&m_Value)) return *value;
    throw Error(std::string("a JSON value is ") + KindName() + " where " + wanted + " is expected");
}

bool Json::AsBool() const {
    return As<bool>("bool");
}
std::int64_t Json::AsInt() const {
    return As<std::int64_t>("a whole number");
}
// Whole numbers beyond 2^53 may be rounded by the conversion.
double Json::AsDouble() const {
    return IsInt() ? static_cast<double>(AsInt()) : As<double>("a number");
}
const std::string& Json::AsText() const {
    return As<std::string>("text");
}
const Json::Array& Json::AsArray() const {
    return As<Array>("an array");
}
const Json::Object& Json::AsObject() const {
    return As<Object>("an object");
}

const Json* Json::Find(std::string_view name) const {
    const Object* members = std::get_if<Object>(&m_Value);
    if (!members) return nullptr;
    const auto found = std::find_if(members->begin(), members->end(), [&](const Member& m) { return m.name == name; });
    return found == members->end() ? nullptr : &found->value;
}

Json* Json::Find(std::string_view name) {
    // Casting const away is allowed here, because this overload is called on an object that isn't
    // const.
    return const_cast<Json*>(std::as_const(*this).Find(name));
}

const Json& Json::operator[](std::string_view name) const {
    // One lasting null serves all misses, since a reference to a local would dangle. It has no
    // members, so a chain of lookups keeps ending here.
    static const Json none;
    const Json* found = Find(name);
    return found ? *found : none;
}

// A member that exists is replaced where it stands and keeps its position. The reference returned
// holds until members are added or removed, as the vector may move them.
Json& Json::Set(std::string_view name, Json value) {
    if (IsNull()) m_Value = Object();
    if (Json* found = Find(name)) return *found = std::move(value);
    // Called for its throw alone: a text or number is refused with a clear Error before std::get
    // would fail.
    As<Object>("an object");
    return std::get<Object>(m_Value).emplace_back(Member{std::string(name), std::move(value)}).value;
}

Json& Json::Push(Json item) {
    if (IsNull()) m_Value = Array();
    As<Array>("an array");
    return std::get<Array>(m_Value).emplace_back(std::move(item));
}

// Reading --------------------------------------------------------------------------------------------------------

namespace {

// Writing and reading into records recurse once per level, so this bounds the stack that a parsed
// text can demand.
constexpr std::size_t DeepestNesting = 200;

/// Builds our value from the library's events, so that order, whole numbers and the depth stay in our hands.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    Json root;
    std::string problem;
    // Stays 0 when Open refuses a level, as the library then reports no error; Parse leaves the
    // place out of the message in that case.
    std::size_t position = 0;

    bool null() override { return Add(Json()); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(number_integer_t value) override { return Add(value); }
    bool number_unsigned(number_unsigned_t value) override {
        // The library reports numbers without a minus as unsigned. 9223372036854775808 is one more
        // than an int64 holds and becomes a fraction instead of wrapping to a negative number.
        if (value > static_cast<number_unsigned_t>(std::numeric_limits<std::int64_t>::max())) {
            return Add(static_cast<double>(value));
        }
        return Add(value);
    }
    bool number_float(number_float_t value, const string_t&) override { return Add(value); }
    bool string(string_t& value) override { return Add(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return Open(Json::Object()); }
    bool start_array(std::size_t) override { return Open(Json::Array()); }
    bool key(string_t& name) override {
        // The name comes before its value and waits in the level until Add takes it.
        m_Open.back().name = std::move(name);
        return true;
    }
    bool end_object() override {
        Level& level = m_Open.back();
        // Repeated names are sorted out once per object, at its end, which spares a search for
        // each member added.
        KeepLastOfEachName(level.members);
        level.value = std::move(level.members);
        return Close();
    }
    bool end_array() override { return Close(); }
    bool parse_error(std::size_t at, const std::string&, const nlohmann::detail::exception& error) override {
        position = at;
        problem = error.what();
        // The library's text starts with its exception id and "parse error at line ...: ". Both
        // are cut off, as Parse writes the place itself, and so is the tail from "; last read:"
        // on, where the input is quoted. A mark that isn't found leaves the text as it is.
        if (const auto colon = problem.find("parse error"); colon != std::string::npos) problem.erase(0, colon);
        if (const auto colon = problem.find(": "); colon != std::string::npos) problem.erase(0, colon + 2);
        problem.resize(std::min(problem.find("; last read:"), problem.size()));
        return false;
    }

private:
    struct Level {
        Json value;            // an array, or an object that is still empty
        Json::Object members;  // of the object
        std::string name;      // of the member that comes next
    };

    // A repeated name keeps its first position but takes its last value: a:1, b:2, a:3 becomes
    // a:3, b:2. The map's keys are views into the members' names, so nothing may be erased before
    // the loop is done.
    static void KeepLastOfEachName(Json::Object& members) {
        std::unordered_map<std::string_view, std::size_t> first;
        std::vector<bool> isRepeated(members.size());
        for (std::size_t i = 0; i < members.size(); ++i) {
            const auto [known, isNew] = first.emplace(members[i].name, i);
            if (isNew) continue;
            members[known->second].value = std::move(members[i].value);
            isRepeated[i] = true;
        }
        std::size_t next = 0;
        // The predicate sees the members in order, once each, so counting along finds the flag
        // that belongs to each.
        std::erase_if(members, [&](const Json::Member&) { return isRepeated[next++]; });
    }

    // Puts a finished value where it belongs: into root when nothing is open, else into the
    // innermost array, or into the innermost object under the name that waits there.
    bool Add(Json value) {
        if (m_Open.empty()) {
            root = std::move(value);
        } else if (Level& level = m_Open.back(); level.value.IsArray()) {
            level.value.Push(std::move(value));
        } else {
            level.members.push_back({std::move(level.name), std::move(value)});
        }
        return true;
    }
    bool Open(Json value) {
        if (m_Open.size() == DeepestNesting) {
            problem = "too deeply nested";
            return false;
        }
        m_Open.push_back({std::move(value), {}, ""});
        return true;
    }
    bool Close() {
        // The value is taken out before its level goes, and added after, so that it lands in the
        // level around it.
        Json value = std::move(m_Open.back().value);
        m_Open.pop_back();
        return Add(std::move(value));
    }

    // The innermost level is the last. An empty stack means that the next value is the root.
    std::vector<Level> m_Open;
};

}  // namespace

Json Json::Parse(std::string_view text, std::string_view source) {
    Builder builder;
    if (nlohmann::json::sax_parse(text, &builder)) return std::move(builder.root);
    const auto before = text.substr(0, std::min(builder.position, text.size()));
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    const auto column = before.size() - (before.rfind('\n') + 1);
    const std::string place = builder.position ? ":" + std::to_string(line) + ":" + std::to_string(column) : "";
    throw Error(std::string(source) + place + ": " + builder.problem);
}

// Writing --------------------------------------------------------------------------------------------------------

namespace {

void WriteText(std::string& out, const std::string& text) {
    static constexpr char digits[] = "0123456789abcdef";
    out += '"';
    for (const char c : ValidUtf8(text)) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    out += "\\u00";
                    out += digits[c >> 4];
                    out += digits[c & 15];
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

void WriteValue(std::string& out, const Json& json, int indent, int depth) {
    // Does nothing when compact. Empty arrays and objects skip it too and stay "[]" and "{}".
    const auto newLine = [&](int level) {
        if (indent) out.append("\n").append(static_cast<std::size_t>(indent) * level, ' ');
    };
    // Enough for the longest int64, 20 characters, and the longest shortest-form double, 24.
    char number[32];
    if (json.IsNull()) {
        out += "null";
    } else if (json.IsBool()) {
        // The order of these questions counts: IsNumber is true for whole numbers too, so IsInt
        // has to come first.
        out += json.AsBool() ? "true" : "false";
    } else if (json.IsInt()) {
        out.append(number, std::to_chars(number, std::end(number), json.AsInt()).ptr);
    } else if (json.IsNumber()) {
        const double value = json.AsDouble();
        // JSON has no spelling for infinity or NaN.
        if (!std::isfinite(value)) {
            out += "null";
            return;
        }
        const std::string_view text(number, std::to_chars(number, std::end(number), value).ptr - number);
        out += text;
        // The double 3.0 is spelled "3", which would read back as a whole number; ".0" keeps it a
        // fraction.
        if (text.find_first_of(".e") == std::string_view::npos) out += ".0";
    } else if (json.IsText()) {
        WriteText(out, json.AsText());
    } else if (json.IsArray()) {
        const auto& items = json.AsArray();
        out += '[';
        for (std::size_t i = 0; i < items.size(); ++i) {
            if (i) out += ',';
            newLine(depth + 1);
            WriteValue(out, items[i], indent, depth + 1);
        }
        if (!items.empty()) newLine(depth);
        out += ']';
    } else {
        const auto& members = json.AsObject();
        out += '{';
        for (std::size_t i = 0; i < members.size(); ++i) {
            if (i) out += ',';
            newLine(depth + 1);
            WriteText(out, members[i].name);
            out += indent ? ": " : ":";
            WriteValue(out, members[i].value, indent, depth + 1);
        }
        if (!members.empty()) newLine(depth);
        out += '}';
    }
}

}  // namespace

std::string Json::Write(int indent) const {
    std::string out;
    WriteValue(out, *this, indent, 0);
    return out;
}

}  // namespace engine
