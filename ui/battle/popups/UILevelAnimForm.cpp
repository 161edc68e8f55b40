#include "ui/battle/popups/UILevelAnimForm.h"

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/motion/Tween.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/Texts.h"
#include "runtime/entry/GameEntry.h"

namespace battle {

static const runtime::FormPart<UILevelAnimForm> Known([](auto& part) {
    using Form = UILevelAnimForm;
    part("m_Img_mask", &Form::m_Img_mask)("m_Trans_NoFinishedLevel", &Form::m_Trans_NoFinishedLevel);
    part("m_TxtM_Level", &Form::m_TxtM_Level)("m_TxtM_Name", &Form::m_TxtM_Name);
    part("m_Trans_FinishedLevel", &Form::m_Trans_FinishedLevel)("m_TxtM_FinishedLevel", &Form::m_TxtM_FinishedLevel);
    part("Sign", &Form::Sign);
});

namespace {

/// The text whose number is set for that place, as "world_title2".
std::string TextFor(const char* key, int place) {
    const auto& values = *game::Tables().TbBaseConfig;
    const int text = values.Get(key + std::to_string(place)).IntValue;
    return game::Util::GetStringByLocalization(runtime::GameEntry::Localization().GetString(text));
}

}  // namespace

std::string UILevelAnimForm::NameOfPlace(int worldLevel) {
    return TextFor("world_title", worldLevel);
}

engine::Task<> UILevelAnimForm::WaitClose(bool isEndLevel) {
    constexpr float Height = 600;  // of the board with its ropes
    const game::DataContainer& run = game::Run();
    m_Trans_NoFinishedLevel->SetActive(!isEndLevel);
    if (!isEndLevel && run.BattleRoleData->HasRole) {
        m_TxtM_Level->SetText(NameOfPlace(run.MainLineData->WorldLevel));
        m_TxtM_Name->SetText(TextFor("world_text", run.MainLineData->WorldLevel));
    }
    const engine::Vector3 place = Sign->Position();
    Sign->SetPosition(place + engine::Vector3{0, Height, 0});
    engine::Tween::Move(Sign, place, 0.45f).Ease(engine::Ease::OutBack);
    co_await engine::Delay(1000);
    Close();
}

}  // namespace battle
