#include "match/modes/BattleRoyale.h"

#include <algorithm>

namespace match {

void BattleRoyaleGameOverController::GameOver(EGameOverType type) {
    if (std::exchange(_isOver, true)) {
        return;
    }
    _info.GameOverType = type;
    const std::vector<core::EntityId> living = Living();
    if (type != EGameOverType::Died && living.size() == 1) {
        _info.WinningPlayers = living;
    }
}

std::vector<core::EntityId> BattleRoyaleGameOverController::Living() const {
    std::vector<core::EntityId> living;
    for (auto&& [id, character] : _characters.All()) {
        if (IsAlive(character)) {
            living.push_back(id);
        }
    }
    return living;
}

void BattleRoyaleGameOverController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    constexpr float SecondsForTheLast = 3; // nobody is left to wait for
    if (signal.Player.Type == players::EPlayerType::Local) {
        GameOver(EGameOverType::Died);
    } else if (!_isOver && Living().size() == 1) {
        _timer.SetTime(std::min(_timer.CurrentTime(), SecondsForTheLast));
    }
}

} // namespace match
