#include "server/room/ClientMovement.h"

#include <algorithm>

namespace server {

using net::ProtocolExtensions::ToClient;

void ClientMovement::Add(const net::PlayerInputDto& input, int32_t timeStamp) {
    constexpr float Rounding = 0.002f; // seconds
    constexpr float MaxGap = 0.1f;
    Frame frame{.timeStamp = timeStamp,
                .move = ToClient(input.MoveInput.value_or(net::Vector2Dto())),
                .turn = ToClient(input.LookInput.value_or(net::Vector2Dto()))};
    const float length = frame.IsMoving() ? input.DeltaTime : 0;
    if (_isMoving || frame.IsMoving()) {
        // Longer than the frame itself if earlier frames were lost, or if it has no movement and therefore no length.
        const float passed = static_cast<float>(int64_t{timeStamp} - Received()) / 1000;
        const bool isLonger = _isMoving && passed > length + Rounding && passed < length + MaxGap;
        frame.seconds = _seconds.TakeUpTo(isLonger ? passed : length);
    }
    _frames.push_back(frame);
}

void ClientMovement::DropOldest(float secondsToKeep) {
    float waiting = 0;
    for (size_t i = _frames.size(); i-- > 1;) { // without the newest frame, which may be long
        float& seconds = _frames[i - 1].seconds;
        seconds = std::min(seconds, std::max(secondsToKeep - waiting, 0.0f));
        waiting += seconds;
    }
}

ClientMovement::Step ClientMovement::Take(float stepSeconds) {
    constexpr float MaxAhead = 0.05f;  // seconds for which movement continues while frames are late
    constexpr float MaxBehind = 0.07f; // seconds
    constexpr float Epsilon = 1e-4f;
    _seconds.Refill(stepSeconds);
    Step step{.turn = std::exchange(_laterTurn, {})};
    const bool isLate = _frames.empty() && _last.IsMoving() && _ahead < MaxAhead;
    const bool wasMoving = std::exchange(_isMoving, isLate || std::ranges::any_of(_frames, &Frame::IsMoving));
    if (_isMoving && !wasMoving) {
        // Begins one step late. Otherwise, the next frame would often arrive too late to continue the movement, and the
        // player would stop for a step.
        return step;
    }
    float left = stepSeconds + std::exchange(_ahead, 0.0f);
    DropOldest(MaxBehind + left);
    // Frames that would apply for less than half a step belong to the next one.
    for (bool isFirst = true; !_frames.empty() && (!_isMoving || left > stepSeconds / 2);) {
        Frame& frame = _frames.front();
        if (!std::exchange(frame.hasBegun, true)) {
            core::Vector2& turn = isFirst ? step.turn : _laterTurn;
            turn = turn + frame.turn;
            _answered = isFirst ? frame.timeStamp : _answered;
            _last = frame;
            isFirst = false;
        }
        const float taken = std::min(left, frame.seconds);
        left -= taken;
        frame.seconds -= taken;
        if (!_isMoving || frame.seconds <= Epsilon) {
            _frames.pop_front();
        }
    }
    if (!_isMoving) {
        _last.move = {}; // if it is still moving, its client has fallen silent
        return step;
    }
    step.move = _last.move;
    _ahead = left;
    return step;
}

} // namespace server
