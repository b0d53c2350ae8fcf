/*
 * Builds an animated chest and plays its opening. Open resets the chest, replaces the effects of
 * the previous opening and then starts three routines side by side: Move drives the fall, the
 * shaking and the lid, Shine drives the light, and Leak plays one effect. They read the stored
 * times and effect pointers, so Open sets those first. Sink moves the base instead of the chest,
 * which keeps it independent of Move.
 */
#include "menu/shop/LootBoxChest.h"

#include "core/math/QuaternionUtility.h"
#include "platform/animation/Chest.h"
#include "platform/drawing/Projection.h"
#include "shell/resources/LootBoxColors.h"

#include <cmath>

namespace menu {

using namespace platform;
using core::Ease;
using core::Tween;

static const core::Vector3 Joint{0, 0.46f, 0}; // where light and particles come out of the chest

static SceneObject& AddChest(SceneObject& base, meta::ELootBoxType type) {
    SceneObject& chest = base.AddChild("Chest");
    // The cast relies on both enumerations using the same number for the same kind.
    BuildChest(chest, static_cast<ChestKind>(type));
    return chest;
}

LootBoxChestView::LootBoxChestView(meta::ELootBoxType type)
    : _chest(AddChest(_base, type)),
      _shaking(_chest.Add<shell::OscillationAnimation>()),
      _glimmer(AddEffect(_base, "Chest glimmers", Style::Lighter(shell::LootBoxColorOf(type), 0.3f), {0, 0.4f, 0.2f})) {
    _shaking.scaleChange = {0.03f, -0.05f, 0.03f};
    _shaking.positionChange = {0.035f, 0, 0};
    _shaking.pauseBefore += 0.8f * static_cast<float>(type); // so that the chests shake one after another
    SetShaking(false);
}

LootBoxChestView& LootBoxChestView::ShowOn(Stage& stage, meta::ELootBoxType type) {
    return stage.Show(core::ToText(type), [type](SceneObject& model) { model.Add<LootBoxChestView>(type); })
        .Get<LootBoxChestView>();
}

ParticleSystem& LootBoxChestView::AddEffect(SceneObject& parent, EffectName name, const Color& color,
                                            const core::Vector3& position, const core::Vector3& direction) {
    Effect effect = EffectLibrary::Shared().GetEffect(name);
    // The tint multiplies red, green and blue, so 0.5 tinted by 0.4 gives 0.2. The fourth
    // component stays as it is.
    for (ParticleKind& kind : effect.Particles) {
        kind.Color = {kind.Color[0] * color.r, kind.Color[1] * color.g, kind.Color[2] * color.b, kind.Color[3]};
    }
    SceneObject& object = parent.AddChild(name.text);
    object.SetLocalPosition(position);
    object.SetLocalRotation(LookAlong(direction.normalized()));
    return object.Add<ParticleSystem>(effect);
}

void LootBoxChestView::Open(const Color& best, const std::array<Color, 3>& rewards,
                            const LootBoxOpenAnimationSettings& times) {
    // Comes before the effects are replaced, because Move and Leak use the effect pointers after
    // their waits. A leftover routine would play effects at the wrong moment.
    Stop();
    SetShaking(false);
    _times = times;
    if (_effects) {
        _effects->Destroy();
    }
    SceneObject& effects = _base.AddChild("Effects");
    _effects = effects;
    _landing = &AddEffect(effects, "Chest lands", {}, {0, 0.05f, 0});
    _leak = &AddEffect(effects, "Chest leaks", best, Joint);
    _burst = {&AddEffect(effects, "Chest bursts", best, Joint), &AddEffect(effects, "Chest shines", best, Joint)};
    for (size_t i = 0; i < rewards.size(); ++i) {
        // From -1 on the viewer's left to 1 on the right; the x axis points the other way.
        const float aside = static_cast<float>(i) - 1;
        // The three fountains lean to x = 0.55, 0 and -0.55 before AddEffect normalises the
        // direction.
        _burst.push_back(&AddEffect(effects, "Chest fountain", rewards[i], Joint, {-0.55f * aside, 1, 0.1f}));
    }
    // These resets matter when a chest is opened again: Move leaves the lid open, and Sink leaves
    // the base lowered.
    OpenChest(_chest, 0);
    LightChest(_chest, best, 0);
    _base.SetLocalPosition({});
    _chest.SetLocalRotation({});
    _chest.SetLocalScale({1, 1, 1});
    PlayAlongside(Move());
    PlayAlongside(Shine(best));
    PlayAlongside(Leak());
}

core::Routine LootBoxChestView::Move() {
    constexpr float Fall = 2.4f; // metres
    constexpr float SettleSeconds = 0.25f;
    co_await Tween(_times.OpenEffect1Delay, Ease::InQuad, [this](float part) {
        _chest.SetLocalPosition({0, Fall * (1 - part), 0});
    });
    _landing->Play();
    const auto squash = [this](float strength) {
        _chest.SetLocalScale({1 + 0.12f * strength, 1 - 0.2f * strength, 1 + 0.12f * strength});
    };
    // Starts 1.12 times as wide and 0.8 times as high. The cosine changes sign on the way, so the
    // chest also stretches before it settles at its normal size.
    co_await Tween(SettleSeconds, Ease::OutQuad, [&](float part) { squash((1 - part) * std::cos(part * 9)); });

    // With the default times, 1.7 - 0.3 - 0.25 leaves 1.15 seconds of shaking, so the burst comes
    // at 1.7 seconds. If the delays are too close together, the lower bound still gives a short
    // shake and the burst comes later.
    const float patience = std::max(_times.OpenEffect3Delay - _times.OpenEffect1Delay - SettleSeconds, 0.1f);
    co_await Tween(patience, Ease::InQuad, [&](float part) { // shakes harder and harder
        // The angle grows with `patience`, so a longer wait has more swings instead of slower
        // ones.
        const float swing = part * std::sin(part * patience * 55);
        _chest.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({6 * swing, 3 * swing, 7 * swing}));
        _chest.SetLocalPosition({0, 0.16f * part * std::abs(std::sin(part * patience * 27)), 0});
        OpenChest(_chest, 0.09f * part * std::abs(swing));
    });
    // The shaking is strongest when its tween ends, so the pose has to be straightened before the
    // burst.
    _chest.SetLocalRotation({});
    _chest.SetLocalPosition({});
    for (ParticleSystem* effect : _burst) {
        effect->Play();
    }
    // OutBack passes 1 before it returns, so the lid swings too far for a moment and the strength
    // of the squash turns negative.
    co_await Tween(0.45f, Ease::OutBack, [&](float part) {
        OpenChest(_chest, part);
        squash((1 - part) * 1.2f);
    });
}

// Takes the colour by value, since the routine continues after Open has returned and a reference
// could dangle.
core::Routine LootBoxChestView::Shine(Color best) {
    co_await core::Seconds(_times.HighLightDelay);
    co_await Tween(_times.HighLightColorDuration, Ease::Linear, [&](float part) {
        LightChest(_chest, Mix({1, 1, 1}, best, part), part);
    });
}

core::Routine LootBoxChestView::Sink() {
    constexpr float SinkDistance = 0.72f; // metres
    constexpr float Seconds = 0.4f;
    co_await Tween(Seconds, Ease::InOutSine, [this](float part) {
        // The glimmer and the effects are children of the base too, so they sink together with the
        // chest.
        _base.SetLocalPosition({0, -SinkDistance * part, 0});
    });
}

core::Routine LootBoxChestView::Leak() {
    co_await core::Seconds(_times.OpenEffect2Delay);
    _leak->Play();
}

} // namespace menu
