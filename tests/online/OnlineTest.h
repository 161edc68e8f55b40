/*
 * Prepares the running game for the online tests and records what they need to check. The
 * constructor loads the list of tables, then the tables, and only then starts to keep the log.
 * Tests pass Say as a callback, run frames and read said, and UseServer sends the requests to a
 * server of their own.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "boot/updates/TableConfigComponent.h"
#include "config/ConfigComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/ui/Layouts.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/AppTest.h"

/// The game's components and tables, and a log that is kept.
class OnlineTest : public tests::AppTest {
protected:
    OnlineTest() {
        const auto lists = engine::Get<boot::TableConfigComponent>().InitConfigVersion();
        app.FrameUntil([&] { return lists.Done(); }, 100);
        const auto tables = runtime::GameEntry::Config().LoadAllUserConfig();
        app.FrameUntil([&] { return tables.Done(); }, 100);
        // Comes last, so the log holds nothing from the loading above.
        listening = engine::Log::Listen([this](engine::LogChannel, const std::string& text) { log += text + "\n"; });
    }

    online::LoginManager::Callback Say(std::string word) {
        // Refers to the fixture, so the callback must not be called after the test has ended.
        return [this, word](const engine::Json& data) { said.push_back(word + " " + data.Write()); };
    }
    /// Both servers of the game are this one.
    void UseServer(const std::string& address) {
        config.testControlServerUrl = config.testGameServerHostUrlInner = address;
    }

    // Members are set up in this order, so "Customs" exists before the managers below are fetched.
    engine::Object& customs = engine::Get<engine::Layouts>().Make("Customs", &app.Framework());
    std::string log;
    std::shared_ptr<void> listening;
    std::vector<std::string> said;
    online::SDKManager& store = runtime::CustomGameEntry::Get<online::SDKManager>();
    online::LoginManager& login = runtime::CustomGameEntry::Get<online::LoginManager>();
    runtime::GameConfig& config = runtime::CustomGameEntry::GameConfig();
};
