#include "battle/hud/screen/Fader.h"

namespace battle {

void Fader::FadeTo(float alpha, float seconds, float afterSeconds) {
    _alpha = alpha;
    _wait = afterSeconds;
    _secondsLeft = seconds;
    if (seconds <= 0 || !Object().IsActive()) {
        Area().alpha = alpha;
        _wait = _secondsLeft = 0;
    }
}

void Fader::OnUpdate(float deltaSeconds) {
    const float waited = std::min(_wait, deltaSeconds);
    _wait -= waited;
    const float passed = std::min(deltaSeconds - waited, _secondsLeft);
    if (passed > 0) {
        float& alpha = Area().alpha;
        alpha += (_alpha - alpha) * passed / _secondsLeft;
        _secondsLeft -= passed;
    }
}

} // namespace battle
