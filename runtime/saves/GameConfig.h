#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "engine/data/Record.h"
#include "engine/scene/Component.h"

namespace runtime {

/// Where the game was got from; it decides which store it talks to.
ENUM(ClientType, Holmar, TapTap, Wechat, Webgl, AppStore, Steam, Test, Douyin, QQMusic, TapTapWindows, WeGameWindows);
ENUM(SDKType, Holmar, Trevan, Wechat);
ENUM(BigChannelEnum, TapTap, Official, TinyGame, Douyin, Test);
ENUM(PictureQualityEnum, Low, Middle, High);

/// A size of the window that the settings offer.
struct ResolutionModel {
    RECORD(ResolutionModel);
    FIELD(std::string, Title);
    FIELD(int, Width);
    FIELD(int, Height);
};

/// Pages that the main menu opens in the browser. Buttons without a page aren't shown.
struct WebPages {
    RECORD(WebPages);
    FIELD(std::string, Questionnaire);  ///< for players who read Chinese
    FIELD(std::string, Feedback);       ///< for all others
    FIELD(std::string, ChatGroup);      ///< for players who read Chinese, with its key, token and number
    FIELD(std::string, ChatGroupKey);
    FIELD(std::string, ChatGroupAuthKey);
    FIELD(std::string, ChatGroupCode);
    FIELD(std::string, ChatServer);  ///< for all others, an invitation
    FIELD(std::string, Store);
};

/// What "Settings/GameConfig" may set. Addresses end with a slash; plain http is asked on this machine only.
struct GameConfigValues : engine::Shared {
    RECORD(GameConfigValues);
    FIELD(bool, isUseTestLoginUrl, true);
    FIELD(std::string, AppName, "Brimtal");
    FIELD(std::string, testControlServerUrl);
    FIELD(std::string, releaseControlServerUrl);
    FIELD(std::string, testGameServerHostUrlInner);   ///< for players in China
    FIELD(std::string, testGameServerHostUrlOutter);  ///< for all others
    FIELD(std::string, releaseGameServerHostUrl);
    FIELD(std::string, TestWsUrl);
    FIELD(std::string, ReleaseFileDownloadRoot);
    FIELD(int, RenderRate, 4);
    FIELD(int, TwTh, 2);
    FIELD(int, MaxPyramidSize, 8);
    FIELD(float, PipelineRenderScale, 1);
    /// For tests: what a moment of the duel sets off happens at once instead of in turn.
    FIELD(bool, _userDieImmediately);
    /// Tips of whatever carries buffs describe these too.
    FIELD(bool, ShowBuffDesOnObserver);
    FIELD(std::vector<ResolutionModel>, Resolutions);
    FIELD(WebPages, Pages);
    FIELD(bool, forceLogin);
    FIELD(std::string, forceLoginOpenId);
    FIELD(bool, UsePlayerData, true);
    FIELD(bool, IsCanEditLocalTime, true);
    FIELD(int, _currentServerNum, 1);
    /// The menu offers duels with other players.
    FIELD(bool, OpensDuels);
    FIELD(ClientType, channelType);
};

/// The store as the configuration knows it. The online services have the real ones.
class StorePlatform {
public:
    virtual ~StorePlatform() = default;
    virtual ClientType GetClientType() = 0;
    virtual std::string AppId() const = 0;
    virtual bool InChina() const = 0;
    /// The game ends in the orderly way.
    virtual void ApplicationQuit() = 0;
};

/// Addresses of the servers, the channel, the version, the language in use: `CustomGameEntry::GameConfig()`. The
/// player's own settings are `GameConfig::SettingData`.
class GameConfig : public engine::FrameworkComponent, public GameConfigValues {
public:
    class SettingData;
    // As other code writes them: GameConfig::ClientType::Steam
    using ClientType = runtime::ClientType;
    using PictureQualityEnum = runtime::PictureQualityEnum;

    static const std::map<BigChannelEnum, std::string> BigChannelName;
    static const std::map<ClientType, std::string> ChannelNameDic;
    /// The smallest size of the window.
    static inline int MinWidth = 480, MinHeight = 270;

    ClientType CurrentChannel{};
    /// By its number; see `engine::Language`.
    int CurrentLanguage = 8;
    // Of the build; empty until its file was read, some frames after the start
    std::string versionName;
    int versionCode = 0;

    std::string ExportTestControlServerUrl() const;
    std::string ExportGameServerUrlInner() const;
    bool ExportForceLogin() const { return false; }
    std::string AppId() const;
    bool userDieImmediately() const { return _userDieImmediately; }
    int currentServerNum() const { return _currentServerNum; }
    std::string CurrentChannelName() const;
    std::string BigChanelName() const;
    const std::string& AppVersion() const { return versionName; }
    std::string AppVersionAndChannel() const;
    SDKType sdkType() const;

    /// The store that is asked from now on, as long as it lives.
    void SetPlatform(const std::shared_ptr<StorePlatform>& platform) { m_Platform = platform; }
    void SetCurrentChannelType();

    /// The one in which a run begins: what it was asked for, else the player's. Only the settings form keeps another.
    static int FirstLanguage();
    /// All texts are in that language from now on; open forms follow with `EVENT_LANGUAGE_CHANGE`.
    void TranslationLanguage(int language);

    void Created() override;
    void Started() override;
    void Quitting() override;

private:
    engine::Task<> LoadBuildVersion();

    std::weak_ptr<StorePlatform> m_Platform;
};

/// What the player has set, read from the save store when first asked for, and saved at every change.
class GameConfig::SettingData {
public:
    struct SerializableData {
        RECORD(SerializableData);
        FIELD(float, Music, 1);
        FIELD(float, SoundEffect, 1);
        FIELD(PictureQualityEnum, PictureQuality);
        FIELD(bool, IsVibrateOn, true);
        FIELD(bool, IsFullScreen, true);
        FIELD(int, Language, 8);
        FIELD(int, ResolutionWidth, 1920);
        FIELD(int, ResolutionHeight, 1080);
        FIELD(std::vector<int>, FinishedGuideIdList);
        FIELD(bool, IsTutorIsFinished);
        FIELD(bool, IsTutorOpenComposeFinished);
        FIELD(bool, IsAlreadyLanguage);
        FIELD(int, BattleSpeed, 1);
    };

    /// To change several at once, change them here and call `SaveSetting`.
    static SerializableData& Data();
    static void SaveSetting();
    /// Gives the window the mode and the size that are set, if there is a window.
    static void ApplyScreen();

    // Setting what is set already saves nothing.
#define SETTING(Type, Name, Field)               \
    static Type Name() {                         \
        return Data().Field;                     \
    }                                            \
    static void Set##Name(Type value) {          \
        Change(&SerializableData::Field, value); \
    }
    SETTING(float, Music, Music)
    SETTING(float, SoundEffect, SoundEffect)
    SETTING(PictureQualityEnum, PictureQuality, PictureQuality)
    SETTING(bool, IsVibrateOn, IsVibrateOn)
    SETTING(int, InBattleSpeed, BattleSpeed)
    SETTING(bool, IsFullScreen, IsFullScreen)
    SETTING(int, Language, Language)
    SETTING(bool, IsAlreadyLanguage, IsAlreadyLanguage)
    SETTING(int, ResolutionWidth, ResolutionWidth)
    SETTING(int, ResolutionHeight, ResolutionHeight)
#undef SETTING

    // The tutorial. It counts as finished in duels with other players.
    static const std::vector<int>& FinishedGuideIdList() {
        return Data().FinishedGuideIdList;
    }
    static bool IsTutorIsFinished();
    static void SetIsTutorIsFinished(bool finished);
    static bool IsTutorOpenComposeFinished() {
        return Data().IsTutorOpenComposeFinished;
    }
    static void SetIsTutorOpenComposeFinished(bool finished);
    static void SaveGuide(int id);
    static void ClearGuideAndSave();

private:
    template <class T>
    static void Change(T SerializableData::*field, T value) {
        if (Data().*field == value) return;
        Data().*field = value;
        SaveSetting();
    }
};

}  // namespace runtime
