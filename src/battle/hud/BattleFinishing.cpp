#include "battle/hud/BattleFinishing.h"

namespace battle {

void BattleFinishingPanelPresenter::OnGameOver(const match::GameOverSignal& signal) {
    Show(_teams.GetRoundResult(signal.WinnerTeam));
}

void BattleFinishingPanelPresenter::Show(match::ERoundResult result) {
    using match::ERoundResult;
    using enum shell::EUiAudioClipKind;
    if (!view) {
        return;
    }
    const struct {
        ERoundResult result;
        const char* words;
        Color color;
        shell::EUiAudioClipKind sound;
    } rows[] = {{ERoundResult::Win, "Windows/Battle.Victory", Style::Accent, WinMatch},
                {ERoundResult::Lose, "Windows/Battle.Defeat", Style::Bad, LoseMatch},
                {ERoundResult::Draw, "Windows/Battle.Draw", Style::Ink, DrawMatch}};
    for (const auto& row : rows) {
        if (row.result == result) {
            view->result.Set(row.words);
            view->result.color = row.color;
            view->banner.Object().SetActive(true);
            _sounds.Play(row.sound);
            return;
        }
    }
    core::Logger::LogError("There is no text for the result {0}", result);
}

} // namespace battle
