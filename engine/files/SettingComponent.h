#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/data/Json.h"
#include "engine/scene/Component.h"

namespace engine {

/// Small things that the device remembers between runs, by key: volumes, switches, the last language.
///
/// Reading a key that isn't there, or holds another kind of value, gives the default. Changes last as long as the run
/// until `Save` or `SaveSoon` writes them all. A damaged file is set aside with a log line, and the run begins without
/// settings. One that can't be read at the moment may be whole, and nothing takes its place.
class SettingComponent : public FrameworkComponent {
public:
    SettingComponent();

    bool GetBool(const std::string& key, bool otherwise = false) const;
    std::int32_t GetInt(const std::string& key, std::int32_t otherwise = 0) const;
    float GetFloat(const std::string& key, float otherwise = 0) const;
    std::string GetText(const std::string& key, const std::string& otherwise = "") const;

    void SetBool(const std::string& key, bool value) { Set(key, value); }
    void SetInt(const std::string& key, std::int32_t value) { Set(key, value); }
    void SetFloat(const std::string& key, float value) { Set(key, static_cast<double>(value)); }
    void SetText(const std::string& key, const std::string& value) { Set(key, value); }

    bool Has(const std::string& key) const { return m_Values.Find(key); }
    void Remove(const std::string& key);

    /// False, with a log line, when they could not be written; the old file is whole then. Without a change since the
    /// last time, nothing is written.
    bool Save();
    /// For what changes many times a second, such as a volume while its slider is dragged: saves once the changes have
    /// come to rest, at the latest when the program ends.
    void SaveSoon();

    void Step() override;
    void Destroyed() override;

private:
    void Set(const std::string& key, const Json& value);

    std::string m_Path;
    bool m_MayWrite = true;
    bool m_IsSaved = false;
    std::optional<double> m_SaveAt;
    Json m_Values = Json::Object();
};

}  // namespace engine
