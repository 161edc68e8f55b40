/*
 * Keeps the settings as one JSON object in memory and writes the whole of it to "Settings.json".
 * The constructor loads the file and decides whether it may be replaced later. Setters change only
 * the memory and mark it unsaved; Save writes at once, while SaveSoon sets a time that Step
 * watches for. Destroyed makes up for a save that is still waiting.
 */
#include "engine/files/SettingComponent.h"

#include <utility>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

namespace engine {

namespace {

constexpr double Rest = 0.5;

double Now() {
    return Application::The().Clock().Time(TimeKind::Unscaled);
}

}  // namespace

SettingComponent::SettingComponent() : m_Path(Program::PersistentFolder() + "/Settings.json") {
    if (!Files::Exists(m_Path)) return;
    std::string text;
    try {
        text = Files::Read(m_Path);
    } catch (const Error& why) {
        Log::Write(LogLevel::Error, why.what());
        // The file may be whole, so no later Save of this run may replace it.
        m_MayWrite = false;
        return;
    }
    try {
        Json values = Json::Parse(text, m_Path);
        static_cast<void>(values.AsObject());
        // Moved only after parsing and AsObject went through: if either throws, the settings stay
        // an empty object.
        m_Values = std::move(values);
        m_IsSaved = true;
    } catch (const Error& why) {
        Log::Write(LogLevel::Error, std::string("The settings can't be read: ") + why.what());
        try {
            Log::Write(LogLevel::Warning, "They are kept as " + Files::SetAside(m_Path));
        } catch (const Error& stuck) {
            Log::Write(LogLevel::Error, stuck.what());
            // The damaged file still lies at the path, and a Save would destroy what might be
            // rescued from it.
            m_MayWrite = false;
        }
    }
}

bool SettingComponent::GetBool(const std::string& key, bool otherwise) const {
    const Json* value = m_Values.Find(key);
    return value && value->IsBool() ? value->AsBool() : otherwise;
}

std::int32_t SettingComponent::GetInt(const std::string& key, std::int32_t otherwise) const {
    const Json* value = m_Values.Find(key);
    // A number such as 3000000000 gives the default instead of a wrapped value.
    const bool fits = value && value->IsInt() && std::in_range<std::int32_t>(value->AsInt());
    return fits ? static_cast<std::int32_t>(value->AsInt()) : otherwise;
}

float SettingComponent::GetFloat(const std::string& key, float otherwise) const {
    const Json* value = m_Values.Find(key);
    return value && value->IsNumber() ? static_cast<float>(value->AsDouble()) : otherwise;
}

std::string SettingComponent::GetText(const std::string& key, const std::string& otherwise) const {
    const Json* value = m_Values.Find(key);
    return value && value->IsText() ? value->AsText() : otherwise;
}

void SettingComponent::Set(const std::string& key, const Json& value) {
    const Json* known = m_Values.Find(key);
    // Setting the same value again causes no write.
    if (known && *known == value) return;
    m_Values.Set(key, value);
    m_IsSaved = false;
}

void SettingComponent::Remove(const std::string& key) {
    Json::Object left = m_Values.AsObject();
    std::erase_if(left, [&key](const Json::Member& member) { return member.name == key; });
    m_Values = std::move(left);
    m_IsSaved = false;
}

void SettingComponent::SaveSoon() {
    // Each call moves the time on: calls at 0, 0.3 and 0.6 seconds lead to one save at about 1.1.
    m_SaveAt = Now() + Rest;
    SetIdle(false);
}

void SettingComponent::Step() {
    if (m_SaveAt && Now() >= *m_SaveAt) Save();
    // Without a waiting save there is nothing to watch, and SaveSoon wakes it again.
    SetIdle(!m_SaveAt);
}

void SettingComponent::Destroyed() {
    if (m_SaveAt) Save();
}

bool SettingComponent::Save() {
    // Cleared before anything can fail, or Step would try and log again every frame. After a
    // failure the changes stay marked as unsaved, for the next call.
    m_SaveAt.reset();
    if (!m_MayWrite) return false;
    if (m_IsSaved) return true;
    try {
        Files::WriteWhole(m_Path, m_Values.Write(2));
        return m_IsSaved = true;
    } catch (const Error& why) {
        Log::Write(LogLevel::Error, std::string("The settings could not be saved: ") + why.what());
        return false;
    }
}

}  // namespace engine
