#pragma once

#include <vector>

#include "runtime/forms/UIFixBaseForm.h"
#include "tools/overhead/HealthBar.h"
#include "tools/overhead/RemoteField.h"
#include "tools/overhead/ShootText.h"
#include "tools/samples/CameraPicTest.h"
#include "tools/samples/Foo.h"
#include "tools/samples/HolmarRandomTest.h"
#include "tools/samples/HttpRequestDemo.h"
#include "tools/samples/SocketConnectDemo.h"
#include "tools/samples/Test.h"

namespace tools {

/// Something to hit.
class Dummy : public engine::Component {
public:
    static constexpr const char* Health = "m_Health";

private:
    static const RemoteFields::Of<Dummy> Known;
    float m_Health = 100;
};

/// A stage of its own, on which developers see behaviours at work that the game itself doesn't use: bars and texts over
/// figures, floating numbers, figures put together at random, icons taken of them, web requests, sockets, bound
/// controls.
///
/// It comes from the layout "SampleStage" and hides the game, which runs on, until the form closes.
class UISamplesForm : public runtime::UIFixBaseForm {
public:
    static void Open();

    engine::Ref<HttpRequestDemo> Web;
    engine::Ref<SocketConnectDemo> Socket;
    engine::Ref<Example::Foo> Drag;
    engine::Ref<engine::Label> DragSign, WebLog;
    engine::Ref<engine::Object> Icons;

    engine::Object* Stage() const { return m_Stage.Get(); }

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;

    // What the buttons do
    void Hit() { ChangeHealth(-20); }
    void Heal() { ChangeHealth(10); }
    void ShootOne();
    void ShootMany();
    void Mix();
    void TakeIcons();
    void WriteText();
    void Leave() { Close(); }
    void Get() { Web->RequestGet(); }
    void Post() { Web->RequestPost(); }
    void Connect() { Socket->Connect(); }
    void LogIn() { Socket->SendMessage(); }

private:
    void ChangeHealth(float by);
    engine::Task<> ShowIcons();

    engine::Ref<engine::Object> m_Stage;
    std::vector<engine::Ref<HealthBar>> m_Bars;
    std::shared_ptr<void> m_Listening;
};

}  // namespace tools
