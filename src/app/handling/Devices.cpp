#include "app/handling/Trials.h"
#include "battle/input/ControlsSettings.h"
#include "core/math/Angles.h"
#include "core/random/Random.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace app {

namespace {

using core::Vector2;
using platform::Key;
using platform::PadStick;
using platform::PointerChange;

/// A person's hands on an input device. They turn the view in strokes, which are never quite as long as intended.
class Hands {
public:
    explicit Hands(Range& range) : range(range) {}
    virtual ~Hands() = default;

    /// Uses the device briefly, so that the game adapts to it.
    virtual void Begin() = 0;
    /// Starts a stroke that should turn the view by `degrees`, and returns its duration in seconds. `drift` is how fast
    /// the enemy moved across the screen while the hand rested, in degrees per second.
    virtual double Start(Vector2 degrees, Vector2 drift) = 0;
    /// Moves the hand to where it is this many seconds after the start of the stroke.
    virtual void Continue(double seconds) = 0;
    /// Walks to the right if `direction` is 1, to the left if it is -1, or stops.
    virtual void Walk(float direction) = 0;
    virtual void Shoot(bool isShooting) = 0;

protected:
    static constexpr float SecondsAhead = 0.2f; // how far ahead thumbs aim at an enemy who drifts away

    /// Changes a stroke by up to this fraction of its length, and by up to `tremor` in each direction.
    Vector2 Slip(Vector2 stroke, float fraction, float tremor) {
        return stroke * (1 + fraction * Random()) + Vector2{tremor * Random(), tremor * Random()};
    }
    /// Returns how much of a stroke is done after a fraction of its time. Hands start and stop gently.
    static float Progress(double time) {
        const auto part = static_cast<float>(std::clamp(time, 0.0, 1.0));
        return part * part * (3 - 2 * part);
    }

    Range& range;

private:
    float Random() { return static_cast<float>(2 * _random.NextDouble() - 1); }

    core::Random _random{1};
};

class MouseHands final : public Hands {
public:
    using Hands::Hands;

    void Begin() override { range.Press(Key::Shift); }
    double Start(Vector2 degrees, Vector2 drift) override {
        _seconds = 0.1 + 0.0015 * degrees.Length();
        _degrees = Slip(degrees, 0.1f, 0.2f);
        _following = _following + drift;
        _done = {};
        return _seconds;
    }
    void Continue(double seconds) override {
        const Vector2 done = _degrees * Progress(seconds / _seconds) + _following * static_cast<float>(seconds);
        range.Turn(done - std::exchange(_done, done));
    }
    void Walk(float direction) override {
        range.Hold(Key::D, direction > 0);
        range.Hold(Key::A, direction < 0);
    }
    void Shoot(bool isShooting) override { range.Hold(Key::MouseLeft, isShooting); }

private:
    Vector2 _degrees;
    Vector2 _following; // degrees per second; a mouse can follow an enemy without a pause
    Vector2 _done;
    double _seconds = 1;
};

class PadHands final : public Hands {
public:
    using Hands::Hands;

    void Begin() override { range.Press(Key::PadUp); }
    double Start(Vector2 degrees, Vector2 drift) override {
        constexpr double MinSeconds = 0.15;
        constexpr Vector2 DegreesPerSecond{230, 150}; // at the stick's edge
        constexpr float Fineness = 1.7f;              // the speed grows with this power of the deflection
        const Vector2 wanted = degrees + drift * SecondsAhead;
        const Vector2 turn{wanted.x / DegreesPerSecond.x, wanted.y / DegreesPerSecond.y};
        const double seconds = std::max(MinSeconds, static_cast<double>(turn.Length()));
        const float speed = turn.Length() / static_cast<float>(seconds);
        _stick = speed > 0 ? Slip(turn * (std::pow(speed, 1 / Fineness) / turn.Length()), 0.1f, 0.03f) : Vector2();
        _seconds = seconds + ThumbSeconds;
        return _seconds;
    }
    void Continue(double seconds) override {
        constexpr float DeadZone = 0.16f;
        const double share = std::clamp(std::min(seconds, _seconds - seconds) / ThumbSeconds, 0.0, 1.0);
        const Vector2 stick = _stick * static_cast<float>(share);
        const float length = stick.Length();
        range.Input().SetStick(PadStick::Right, length > 0 ? stick * (1 - DeadZone + DeadZone / length) : Vector2());
    }
    void Walk(float direction) override { range.Input().SetStick(PadStick::Left, {direction, 0}); }
    void Shoot(bool isShooting) override { range.Hold(Key::PadRightTrigger, isShooting); }

private:
    static constexpr double ThumbSeconds = 0.05; // time to push or release a stick
    Vector2 _stick;
    double _seconds = 1;
};

/// Two thumbs on a phone. The game shoots by itself, because auto-fire is the default for touch control.
class TouchHands final : public Hands {
public:
    using Hands::Hands;

    void Begin() override {
        Touch(PointerChange::Kind::Down, 1, Middle);
        range.Frame();
        Touch(PointerChange::Kind::Up, 1, Middle);
        range.Frame();
    }
    double Start(Vector2 degrees, Vector2 drift) override {
        constexpr float MaxLength = 40 * UnitsPerMillimetre;
        constexpr float UnitsPerSecond = 250 * UnitsPerMillimetre;
        constexpr float UnitsPerTurn = 80; // see PlayerControlsSettings
        const Vector2& turn = range.Get<battle::PlayerControlsSettings>().Sensitivity;
        const Vector2 wanted = degrees + drift * SecondsAhead;
        const Vector2 units{wanted.x / turn.x * UnitsPerTurn, wanted.y / turn.y * UnitsPerTurn};
        const Vector2 stroke = units * std::min(1.0f, MaxLength / std::max(units.Length(), 1.0f));
        _stroke = Slip(stroke, 0.1f, 0.4f * UnitsPerMillimetre);
        _moveSeconds = 0.1 + stroke.Length() / UnitsPerSecond;
        const bool isOutOfReach = (_thumb + _stroke - Middle).Length() > MaxLength;
        if (isOutOfReach && std::exchange(_isDown, false)) {
            Touch(PointerChange::Kind::Up, 1, _thumb);
        }
        _thumb = _start = _isDown ? _thumb : Middle;
        _liftSeconds = _isDown ? 0 : 0.12;
        return _liftSeconds + _moveSeconds;
    }
    void Continue(double seconds) override {
        if (seconds < _liftSeconds) {
            return;
        }
        if (!std::exchange(_isDown, true)) {
            Touch(PointerChange::Kind::Down, 1, _thumb);
        }
        _thumb = _start + _stroke * Progress((seconds - _liftSeconds) / _moveSeconds);
        Touch(PointerChange::Kind::Move, 1, _thumb);
    }
    void Walk(float direction) override {
        constexpr Vector2 Stick{206, 206};
        Touch(direction != 0 ? PointerChange::Kind::Down : PointerChange::Kind::Up, 0, Stick);
        Touch(PointerChange::Kind::Move, 0, Stick + Vector2{140 * direction, 0});
    }
    void Shoot(bool) override {}

private:
    static constexpr float UnitsPerMillimetre = 11;
    static constexpr Vector2 Middle{760, 420}; // of the area for looking around

    /// `place` is measured from the lower left corner.
    void Touch(PointerChange::Kind kind, int finger, Vector2 place) {
        range.Input().SetPointer(kind, {finger, {place.x, range.Game().Host().Interface().Screen().y - place.y}});
    }

    bool _isDown = false;
    Vector2 _thumb;
    Vector2 _start;
    Vector2 _stroke;
    double _moveSeconds = 1;
    double _liftSeconds = 0; // time until the thumb is on the screen again
};

constexpr double MaxSeconds = 5;

/// Plays until the person has noticed, aimed at and hit the enemy. Returns the seconds that this took.
double SecondsToHit(Range& range, Hands& hands, float metres, bool walks) {
    constexpr double ReactionSeconds = 0.25;
    constexpr double LookSeconds = 0.1; // to see the result of a stroke
    constexpr double WalkSeconds = 0.6; // until the person walks the other way
    constexpr float BodyRadius = 0.3f;  // metres
    const float width = std::atan(BodyRadius / metres) * core::DegreesPerRadian;
    const int hits = range.hits;
    float direction = walks ? 1.0f : 0.0f;
    double nextTurn = 0;
    double start = 0;
    double end = 0;
    double nextStroke = ReactionSeconds;
    Vector2 rest = range.AngleToEnemy(); // when the last stroke ended
    bool isResting = true;
    double now = 0;
    for (; now < MaxSeconds && range.hits == hits; now += range.frameSeconds) {
        if (walks && now >= nextTurn) {
            hands.Walk(direction = -direction);
            nextTurn += WalkSeconds;
        }
        const Vector2 angle = range.AngleToEnemy();
        if (!isResting && now >= end) {
            rest = angle;
            isResting = true;
        }
        if (now >= nextStroke) {
            const Vector2 drift = (angle - rest) * static_cast<float>(1 / (now - end));
            hands.Shoot(std::abs(angle.x) < width && std::abs(angle.y) < 3 * width);
            start = now;
            end = now + hands.Start(angle, drift);
            nextStroke = end + LookSeconds;
            isResting = false;
        }
        if (start > 0) {
            hands.Continue(now - start + range.frameSeconds);
        }
        range.Frame();
    }
    hands.Shoot(false);
    range.Input().ReleaseAll();
    range.Play(0.3);
    return now;
}

template <class T>
void PrintDevice(Range& range, core::EntityId other, const char* name) {
    std::printf("seconds to hit, %-11s", name);
    for (const bool isSecond : {false, true}) {
        std::vector<double> seconds;
        for (const float metres : {6.0f, 10.0f, 16.0f}) {
            for (const float side : {-1.0f, -0.7f, -0.5f, -0.3f, 0.3f, 0.5f, 0.7f, 1.0f}) {
                constexpr float MaxAside = 2.5f; // metres between each enemy and the middle
                constexpr float MaxTurn = 150;   // degrees
                T hands(range);
                range.FaceEnemy(metres);
                range.Load(30);
                if (isSecond) {
                    const core::Vector3 middle = range.Of<physics::PhysTransform>(range.enemy).Position();
                    range.Place(other, middle + core::Vector3(0, 0, side * MaxAside), -90);
                    range.Place(range.enemy, middle - core::Vector3(0, 0, side * MaxAside), -90);
                    range.Play(0.1);
                    std::swap(range.enemy, other);
                    range.Aim();
                    std::swap(range.enemy, other);
                } else {
                    range.Turn({side * MaxTurn, 0});
                    range.Frame();
                }
                hands.Begin();
                hands.Walk(isSecond ? 1.0f : 0.0f);
                range.Play(0.3);
                seconds.push_back(SecondsToHit(range, hands, metres, isSecond));
            }
        }
        range.Place(other, {-20, 0.1f, 31}, 0);
        std::ranges::sort(seconds);
        std::printf("%s %.2f (at most %.2f)", isSecond ? ";  walking, next to another enemy" : "standing",
                    seconds[seconds.size() / 2], seconds.back());
    }
    std::printf("\n");
}

} // namespace

void PrintDevices(Range& range) {
    range.Draw(inventory::ItemId("Weapon.FX200"));
    core::EntityId other;
    for (const auto& [id, character] : range.Get<core::EntitiesContext>().All<players::Character>()) {
        if (id != range.enemy && !IsFriend(range.Of<players::Character>(range.self), character)) {
            other = id;
        }
    }
    range.Do(match::ProtectPlayerCommand{.PlayerId = other, .IsInvulnerable = true});
    PrintDevice<MouseHands>(range, other, "mouse");
    PrintDevice<PadHands>(range, other, "gamepad");
    PrintDevice<TouchHands>(range, other, "touch");
}

} // namespace app
