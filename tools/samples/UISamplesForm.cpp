/*
 * Runs demos on a stage that OnOpen makes and OnClose, except at shutdown, destroys, with the
 * game's forms hidden in between. Methods that need a behaviour of the stage look it up below
 * m_Stage, so the form has to be open. Health goes by way of Dummy: ChangeHealth writes it, and
 * OnUpdate copies it to the bars. What the web and socket demos log comes back through a log
 * listener into WebLog.
 */
#include "tools/samples/UISamplesForm.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "tools/forms/ToolForms.h"

namespace tools {

using engine::Object;
using runtime::EUIGroupName;
using runtime::UIExtension;

// Makes the private m_Health reachable by the name in Dummy::Health, which ChangeHealth and
// OnUpdate use.
const RemoteFields::Of<Dummy> Dummy::Known{RemoteFields::Of<Dummy>::Entry<float>{Dummy::Health, &Dummy::m_Health}};
static const engine::PlainParts<Dummy> KnownParts;

static const runtime::FormPart<UISamplesForm> Known([](auto& part) {
    using Form = UISamplesForm;
    part("Web", &Form::Web)("Socket", &Form::Socket)("Drag", &Form::Drag)("DragSign", &Form::DragSign);
    part("WebLog", &Form::WebLog)("Icons", &Form::Icons);
    part.Calls("Hit", &Form::Hit)
        .Calls("Heal", &Form::Heal)
        .Calls("ShootOne", &Form::ShootOne)
        .Calls("ShootMany", &Form::ShootMany)
        .Calls("Mix", &Form::Mix)
        .Calls("TakeIcons", &Form::TakeIcons)
        .Calls("WriteText", &Form::WriteText)
        .Calls("Get", &Form::Get)
        .Calls("Post", &Form::Post)
        .Calls("Connect", &Form::Connect)
        .Calls("LogIn", &Form::LogIn)
        .Calls("Leave", &Form::Leave);
});

namespace {

/// The game's forms lie below this one and are neither seen nor touched meanwhile.
void ShowGame(bool isShown) {
    for (const EUIGroupName name : {EUIGroupName::AlwaysBottom, EUIGroupName::Background, EUIGroupName::Panel,
                                    EUIGroupName::Dialog, EUIGroupName::PopUI, EUIGroupName::UIEffect}) {
        if (Object* forms = UIExtension::GetUIGroupRootTransform(name)) {
            auto& group = forms->GetOrAdd<engine::CanvasGroup>();
            // The groups become invisible without being switched off, so the forms in them go on
            // running.
            group.opacity = isShown ? 1 : 0;
            group.catchesPointer = isShown;
        }
    }
}

}  // namespace

void UISamplesForm::Open() {
    OpenToolForm("UISamplesForm");
}

void UISamplesForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    ShowGame(false);
    m_Stage = &engine::Get<engine::Layouts>().Make("SampleStage", nullptr);
    // Bars of an earlier opening belonged to a stage that is gone.
    m_Bars.clear();
    for (HealthBar* bar : m_Stage->GetAllInChildren<HealthBar>()) {
        bar->OnInitialized(runtime::AssetUtility::UI::GetUIPrefabAsset("HealthbarPrefab"), 100, {150, 30}, 100);
        m_Bars.emplace_back(bar);
    }
    Mix();
    m_Listening = engine::Log::Listen([this](engine::LogChannel, const std::string& text) {
        for (const char* begin : {"Request #", "Socket: ", "error message is ", "网络连接"}) {
            // Cuts off what the log puts before the marker: "x Request #3 success." becomes
            // "Request #3 success." Each match replaces the text, so the last one stays.
            if (const auto at = text.find(begin); at != text.npos) WebLog->SetText(text.substr(at));
        }
    });
}

void UISamplesForm::OnClose(bool isShutdown, const engine::Value& userData) {
    UIFixBaseForm::OnClose(isShutdown, userData);
    // Listening ends with the handle, before the stage is taken down.
    m_Listening = nullptr;
    // At shutdown the stage and the game's groups are left as they are.
    if (isShutdown) return;
    if (m_Stage) m_Stage->Destroy();
    ShowGame(true);
}

void UISamplesForm::OnUpdate(float elapseSeconds, float realElapseSeconds) {
    UIFixBaseForm::OnUpdate(elapseSeconds, realElapseSeconds);
    for (const auto& bar : m_Bars) {
        const RemoteFloatHealth health{bar->Owner().Get<Dummy>(), Dummy::Health};
        bar->SetCurrentHealth(health.Value());
    }
    constexpr int DragOnTips = 95460, DragOffTips = 95461;
    DragSign->SetText(runtime::GameEntry::Localization().GetString(Drag->canmove ? DragOnTips : DragOffTips));
}

void UISamplesForm::ChangeHealth(float by) {
    for (const auto& bar : m_Bars) {
        const RemoteFloatHealth health{bar->Owner().Get<Dummy>(), Dummy::Health};
        // Health stops at 0: from 10, a hit of 20 gives 0 and not -10. The bars follow in the next
        // OnUpdate.
        health.SetValue(std::max(0.0f, health.Value() + by));
    }
}

void UISamplesForm::ShootOne() {
    auto& emitter = *m_Stage->GetInChildren<ShootText>();
    emitter.CreatShootText("+12345", emitter.Owner());
}

void UISamplesForm::ShootMany() {
    auto& emitter = *m_Stage->GetInChildren<ShootText>();
    for (int i = 1; i <= 12; ++i) {
        // The texts run from +111 to +1332. The move type 1 + i % 10 stays within 1 to 10: i = 9
        // gives 10, i = 10 gives 1, i = 12 gives 3.
        emitter.CreatShootText("+" + std::to_string(i * 111), TextAnimationType::Burst,
                               static_cast<TextMoveType>(1 + i % 10), 0.1f, 0, 0, TextShowComponentType::Image,
                               emitter.Owner());
    }
}

void UISamplesForm::Mix() {
    m_Stage->GetInChildren<HolmarRandomTest>()->SpawnRandom();
}

void UISamplesForm::WriteText() {
    const engine::Scope::Use inside(WhileAwake());
    Detach(m_Stage->GetInChildren<Test>()->TypewriterEffectTest());
}

void UISamplesForm::TakeIcons() {
    const engine::Scope::Use inside(WhileAwake());
    Detach(ShowIcons());
}

/// They go into the save folder: trying it changes none of the game's own.
engine::Task<> UISamplesForm::ShowIcons() {
    auto& photographer = *m_Stage->GetInChildren<CameraPicTest>(true);
    photographer.path = engine::Files::Join(engine::Program::PersistentFolder(), "Icons");
    // The files are read below, so the shoot must have ended first.
    co_await photographer.StartShoot();
    const auto& figures = photographer.Root->Children();
    // Figure i goes to slot i, and the shorter list ends the loop. Figures need names of their
    // own, as two of the same name share one file.
    for (std::size_t i = 0; i < std::min(figures.size(), Icons->Children().size()); ++i) {
        const std::string file = engine::Files::Join(photographer.path, figures[i]->Name() + ".png");
        Icons->Children()[i]->Get<engine::RawPicture>()->texture = engine::Texture::Decode(engine::Files::Read(file));
    }
}

}  // namespace tools
