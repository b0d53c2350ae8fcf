#pragma once

#include "platform/effects/ParticleSystem.h"
#include "platform/effects/Ribbons.h"
#include "platform/host/Host.h"

// What is seen of bullets. Each kind is a component of a template, whose objects are used again.

namespace battle {

class IRaycastBulletView {
public:
    virtual ~IRaycastBulletView() = default;
    /// Begins a new bullet.
    virtual void Launch(const core::Vector3& from, const core::Vector3& direction) = 0;
    virtual void Move(const core::Vector3& position) = 0;
    /// Called once in each frame.
    virtual void Tick(float deltaSeconds) = 0;
    /// The bullet is gone; what it leaves in the air fades.
    virtual void Die() = 0;
    virtual bool IsDead() const = 0;
};

/// What views have in common: where the bullet is, and how long it has been gone.
class ABulletView : public platform::Component, public IRaycastBulletView {
public:
    explicit ABulletView(float dyingSeconds) : _dyingSeconds(dyingSeconds) {}

    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void Move(const core::Vector3& position) override { _position = position; }
    void Tick(float deltaSeconds) override;
    void Die() override { _isDying = true; }
    bool IsDead() const override { return _isDying && _secondsDying >= _dyingSeconds; }

protected:
    const core::Vector3& From() const { return _from; }
    const core::Vector3& Position() const { return _position; }
    bool IsDying() const { return _isDying; }

private:
    const float _dyingSeconds;
    core::Vector3 _from;
    core::Vector3 _position;
    float _secondsDying = 0;
    bool _isDying = false;
};

/// A short line.
class LineBulletView final : public ABulletView {
public:
    LineBulletView(const platform::Ribbon& line, float length)
        : ABulletView(LastSightSeconds), _ribbon(line), _length(length) {}

    void OnCreated() override { _line = &Object().Add<platform::Line>(_ribbon); }
    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void Tick(float deltaSeconds) override;

private:
    static constexpr float LastSightSeconds = 0.05f; // or the way to what it hits would never be drawn

    const platform::Ribbon _ribbon;
    const float _length;
    platform::Line* _line = nullptr;
    core::Vector3 _earlier; // where it was in the last frame
};

/// A streak of light that flies before a smoke trail, which stays for a while.
class StreakTracerBulletView final : public ABulletView {
public:
    StreakTracerBulletView(const platform::Ribbon& streak, float length, const platform::Ribbon& smoke)
        : ABulletView(smoke.Seconds), _streakLooks(streak), _length(length), _smokeLooks(smoke) {}

    void OnCreated() override;
    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void Tick(float deltaSeconds) override;

private:
    const platform::Ribbon _streakLooks;
    const float _length;
    const platform::Ribbon _smokeLooks;
    platform::Line* _streak = nullptr;
    platform::Line* _smoke = nullptr;
    core::Vector3 _earlier;
    float _seconds = 0; // since the launch
};

/// A body that leaves a trail, and burns if it has flames.
class TrailBulletView final : public ABulletView {
public:
    explicit TrailBulletView(const platform::Ribbon& trail) : ABulletView(trail.Seconds), _ribbon(trail) {}

    void OnCreated() override;
    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void Move(const core::Vector3& position) override;
    void Die() override;

private:
    void ShowBody(bool isShown);

    const platform::Ribbon _ribbon;
    platform::Trail* _trail = nullptr;
    std::vector<platform::ParticleSystem*> _flames; // all below
};

/// Tells the host what the bullets of the tables look like.
class BulletTemplates {
public:
    explicit BulletTemplates(platform::Host& host);
};

} // namespace battle
