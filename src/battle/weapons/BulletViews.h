#pragma once

#include "platform/effects/ParticleSystem.h"
#include "platform/effects/Ribbons.h"
#include "platform/host/Host.h"

// The views of bullets. Each kind is a component of pooled objects.

namespace battle {

class IRaycastBulletView {
public:
    virtual ~IRaycastBulletView() = default;
    /// Starts the view of a new bullet.
    virtual void Launch(const core::Vector3& from, const core::Vector3& direction) = 0;
    /// Corrects the start of a bullet launched in this frame, because the muzzle has moved since then.
    virtual void SetStart(const core::Vector3& from) = 0;
    virtual void Move(const core::Vector3& position) = 0;
    /// Must be called once per frame.
    virtual void Tick(float deltaSeconds) = 0;
    /// Removes the bullet. Its trail fades out.
    virtual void Die() = 0;
    virtual bool IsDead() const = 0;
};

/// Base class for the views of bullets: stores the bullet's position, and how long ago the bullet disappeared.
class ABulletView : public platform::Component, public IRaycastBulletView {
public:
    explicit ABulletView(float dyingSeconds) : _dyingSeconds(dyingSeconds) {}

    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void SetStart(const core::Vector3& from) override { _from = from; }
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

/// Shows a bullet as a short line.
class LineBulletView final : public ABulletView {
public:
    LineBulletView(const platform::Ribbon& line, float length)
        : ABulletView(LingerSeconds), _ribbon(line), _length(length) {}

    void OnCreated() override { _line = &Object().Add<platform::Line>(_ribbon); }
    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void SetStart(const core::Vector3& from) override;
    void Tick(float deltaSeconds) override;

private:
    // Seconds for which the view outlives the bullet, so that the last part of the path is drawn.
    static constexpr float LingerSeconds = 0.05f;

    const platform::Ribbon _ribbon;
    const float _length;
    platform::Line* _line = nullptr;
    core::Vector3 _previousPosition;
};

/// Shows a bullet as a streak of light with a trail of smoke, which stays for a while.
class StreakTracerBulletView final : public ABulletView {
public:
    StreakTracerBulletView(const platform::Ribbon& streak, float length, const platform::Ribbon& smoke)
        : ABulletView(smoke.Seconds), _streakRibbon(streak), _length(length), _smokeRibbon(smoke) {}

    void OnCreated() override;
    void Launch(const core::Vector3& from, const core::Vector3& direction) override;
    void SetStart(const core::Vector3& from) override;
    void Tick(float deltaSeconds) override;

private:
    const platform::Ribbon _streakRibbon;
    const float _length;
    const platform::Ribbon _smokeRibbon;
    platform::Line* _streak = nullptr;
    platform::Line* _smoke = nullptr;
    core::Vector3 _previousPosition;
    float _seconds = 0; // since launch
};

/// Shows a projectile with a trail, and with flames if its template has them.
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
    std::vector<platform::ParticleSystem*> _flames; // of all child objects
};

/// Registers the templates of all bullets.
class BulletTemplates {
public:
    explicit BulletTemplates(platform::Host& host);
};

} // namespace battle
