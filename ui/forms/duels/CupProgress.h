#pragma once

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "ui/toolkit/looks/StarComp.h"

namespace forms {

/// Where the player stands on the ladder of duels: his rank, and the cups on the way to the next one.
///
///     <use src="CupProgress" name="CupProgress"/>
class CupProgress : public engine::Component {
public:
    engine::Ref<engine::Picture> m_CupIcon;
    engine::Ref<engine::Slider> m_progressBar;
    engine::Ref<engine::Label> m_TextMevel, m_TextCurrentCup, m_TextMaxCup, m_TextRankName;
    engine::Ref<toolkit::StarComp> m_StarComp;

    void Init(int cups);
    /// More cups come, or some go, rank by rank. Ends when all is told.
    engine::Task<> AddCups(int cups, float afterDelay);

private:
    void SetCupIcon();

    int _totalCups = 0, _currentLevel = 0;
};

}  // namespace forms
