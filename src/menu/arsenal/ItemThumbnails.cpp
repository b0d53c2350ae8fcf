/*
 * Draws models into textures and hands these out as sprites. Each getter turns its request into a
 * name and a build function; the renderer returns the texture for that name at once and queues the
 * drawing. In `OnUpdate`, a free camera takes a picture from the queue, builds the model in its
 * own preview scene, waits until it has been drawn and destroys it. Textures are kept by name, so
 * a repeated request only costs a lookup.
 */
#include "menu/arsenal/ItemThumbnails.h"

#include "core/text/EnumName.h"
#include "core/text/StringExtensions.h"
#include "menu/arsenal/AbilityFigures.h"
#include "platform/animation/Chest.h"
#include "platform/animation/Soldier.h"
#include "platform/scene/SceneTree.h"
#include "platform/ui/widgets/PreviewScene.h"

#include <deque>

namespace menu {

using namespace platform;
using inventory::AttachmentId;
using inventory::AttachmentItem;
using inventory::ItemId;

// Hides by opacity, so the objects themselves stay active and in place. The part's own mesh counts
// as well as those below it.
static void ShowOnly(const SceneObject& part, const SceneObject& whole) {
    for (MeshView* view : whole.FindAllInChildren<MeshView>()) {
        view->opacity = &view->Object() == &part || view->Object().IsDescendantOf(part) ? 1.0f : 0.0f;
    }
}

/// Renders the pictures with a few cameras, each of which photographs one object after another.
class ItemThumbnails::ThumbnailRenderer final : public Component {
public:
    using Build = std::function<void(SceneObject&)>;

    explicit ThumbnailRenderer(const Graphics& graphics) : _graphics(graphics), _quality(graphics.quality) {
        for (PreviewCamera& camera : _cameras) {
            camera.exhibit = std::make_unique<PreviewScene>(Object().OwningScene());
        }
    }

    // The name alone identifies a picture: if it is already known, `build`, `yaw` and `isPortrait`
    // are ignored. Whatever changes the look must therefore be part of the name.
    std::shared_ptr<const Texture> Render(const std::string& name, const Build& build, float yaw, bool isPortrait) {
        const auto [found, isNew] = _pictures.try_emplace(name);
        Picture& picture = found->second;
        if (isNew) {
            const Vector2 size = isPortrait ? PortraitSize : Size;
            picture = {std::make_shared<Texture>(
                           Texture{static_cast<int>(size.x), static_cast<int>(size.y), Texture::Kind::Camera}),
                       build, yaw, isPortrait};
            _waiting.push_back(&picture);
        }
        return picture.texture;
    }

    void OnUpdate(float) override {
        if (std::exchange(_quality, _graphics.quality) != _graphics.quality) {
            RenderAllAgain(); // a change of quality discards the rendered pictures
        }
        // While the world is visible, rendering more than one picture per frame would cause a noticeable delay.
        const bool hidesWorld = Object().FindInParents<Canvas>()->Owner().HidesWorld();
        // The last camera that may start a picture: all three work if the world is hidden,
        // otherwise the first. If each picture is drawn in the frame it is set up, seven waiting
        // ones take three updates (3 + 3 + 1) instead of seven.
        const PreviewCamera& last = hidesWorld ? _cameras.back() : _cameras.front();
        for (PreviewCamera& camera : _cameras) {
            // Clearing comes before filling, so a camera that is done can start its next picture
            // in the same update.
            if (camera.marker && camera.marker->wasSeen) {
                Clear(camera);
            }
            if (!camera.marker && !_waiting.empty() && &camera <= &last) {
                Fill(camera, *_waiting.front());
                _waiting.pop_front();
            }
            // The target of an idle scene is still its last picture, which an empty turntable
            // could overwrite if the scene stayed active.
            camera.exhibit->SetActive(bool(camera.marker));
        }
    }
    void OnDestroyed() override {
        for (PreviewCamera& camera : _cameras) {
            camera.exhibit.reset();
        }
    }

private:
    struct Picture {
        std::shared_ptr<Texture> texture;
        Build build;
        float yaw = 0;
        bool isPortrait = false;
    };
    /// Detects when the object in front of the camera has been drawn.
    struct ExhibitMarker final : Component {
        void OnDraw(DrawList&) override { wasSeen = true; }
        bool wasSeen = false;
    };
    // A camera is busy while `marker` is set, from `Fill` until `Clear`.
    struct PreviewCamera {
        std::unique_ptr<PreviewScene> exhibit;
        Handle<ExhibitMarker> marker;
    };

    void Fill(PreviewCamera& camera, const Picture& picture) {
        constexpr float Margin = 1.12f; // needed because parts closer to the camera than the centre look larger
        const PreviewScene& exhibit = *camera.exhibit;
        const Vector2 size = picture.texture->Size();
        exhibit.SetTarget(picture.texture);
        exhibit.SetYaw(picture.yaw);
        SceneObject& object = exhibit.Turntable().AddChild("Thing");
        picture.build(object);
        const SceneObject* head = picture.isPortrait ? object.FindInChildren("Head") : nullptr;
        // A portrait whose model has no head falls back to the measured size of the whole object.
        // Without any extent, the position and framing are left alone.
        if (const auto extent =
                head ? PortraitAround(exhibit.Turntable().ToLocal(head->Position())) : exhibit.Measure(object)) {
            object.SetLocalPosition(-extent->middle);
            exhibit.FitObject(*extent);
            // The width must hold twice the reach and also leave enough height at the picture's
            // aspect ratio. At 210 x 114 pixels, a reach of 0.5 and a height of 0.8 need max(1.0,
            // 0.8 * 210 / 114 = 1.47), so about 1.65 with the margin.
            exhibit.SetVisibleWidth(Margin * std::max(2 * extent->reach, extent->height * size.x / size.y));
        }
        camera.marker = object.Add<ExhibitMarker>();
    }
    /// Returns the space that a portrait from the waist up shows.
    static std::optional<PreviewScene::Space> PortraitAround(const core::Vector3& head) {
        constexpr float Side = 1.3f; // width and height of the portrait, in metres
        // The centre is 0.05 m below the head's position, so the view spans from 0.6 m above that
        // position to 0.7 m below it.
        return PreviewScene::Space{head - core::Vector3(0, 0.05f, 0), Side / 2, Side};
    }
    static void Clear(PreviewCamera& camera) {
        camera.marker->Object().Destroy();
        camera.marker = {};
    }
    // Emptying the queue first keeps waiting pictures from being queued twice. The textures remain
    // the same objects, so sprites handed out earlier stay connected to them.
    void RenderAllAgain() {
        _waiting.clear();
        for (auto& [name, picture] : _pictures) {
            _waiting.push_back(&picture);
        }
    }

    const Graphics& _graphics;
    int _quality;
    std::array<PreviewCamera, 3> _cameras;
    // `_waiting` points to the entries, so their addresses must not change; `std::map` keeps them
    // when it grows.
    std::map<std::string, Picture> _pictures;
    std::deque<const Picture*> _waiting;
};

// The renderer has to sit below the canvas, because `OnUpdate` looks for a `Canvas` among its
// parents.
ItemThumbnails::ItemThumbnails(Host& host, shell::CanvasProvider& canvas,
                               const shell::IWeaponAttachmentsViewApplicator& attachmentViews)
    : _attachmentViews(attachmentViews),
      _renderer(canvas.Canvas().Object().AddChild("Photographer").Add<ThumbnailRenderer>(host.Graphics())) {}

Sprite ItemThumbnails::Render(const std::string& name, const std::function<void(SceneObject&)>& build, float yaw,
                              bool isPortrait) {
    return Sprite::Photo(_renderer.Render(name, build, yaw, isPortrait));
}

Sprite ItemThumbnails::GetWeapon(const ItemId& weapon, const std::vector<AttachmentId>& fitted) {
    return Render(weapon.ToText() + " " + core::JoinC(fitted), [this, weapon, fitted](SceneObject& object) {
        BuildWeapon(object, weapon.ToText(), Detail::Close);
        _attachmentViews.ApplyAttachments(object, fitted);
    });
}

Sprite ItemThumbnails::GetItem(const ItemId& item) {
    return Render(
        item.ToText(), [item](SceneObject& object) { BuildWeapon(object, item.ToText()); }, FromTheFront, true);
}

Sprite ItemThumbnails::GetChest(meta::ELootBoxType type) {
    constexpr float Aside = 205;
    return Render(
        "Chest " + core::ToText(type),
        [type](SceneObject& object) { BuildChest(object, static_cast<ChestKind>(type)); }, Aside);
}

Sprite ItemThumbnails::GetTreasure(Treasure kind) {
    const bool isLong = kind != Treasure::Coins && kind != Treasure::Crown;
    return Render(
        core::Format("Treasure {0}", static_cast<int>(kind)),
        [kind](SceneObject& object) { BuildTreasure(object, kind); }, isLong ? FromTheSide : FromTheFront);
}

Sprite ItemThumbnails::GetHead(const std::string& skin) {
    return Render(
        "Head " + skin,
        [=](SceneObject& object) {
            BuildSoldier(object, OwnUniform, Detail::Close, skin);
            ShowOnly(*object.FindInChildren("Head"), object);
        },
        FromTheFront);
}

Sprite ItemThumbnails::GetAbility(const inventory::AbilityId& ability) {
    return Render(
        ability.ToText(), [ability](SceneObject& object) { BuildAbilityFigure(object, ability); }, FromTheFront, true);
}

// A skin shares its picture with `GetWeapon` for the same weapon and that single attachment. For
// other types the model is checked first, so nothing is queued if there is none.
std::optional<Sprite> ItemThumbnails::GetAttachment(const AttachmentItem& item) {
    if (item.IsSkin()) {
        return GetWeapon(item.AttachesTo, {item.AttachmentId});
    }
    const std::string slot = core::EnumName(item.Type);
    if (!HasWeaponPart(item.AttachesTo.ToText(), slot, item.Template)) {
        return {};
    }
    return Render(item.AttachmentId.ToText(), [this, slot, &item](SceneObject& object) {
        BuildWeapon(object, item.AttachesTo.ToText(), Detail::Close);
        _attachmentViews.ApplyAttachments(object, {item.AttachmentId});
        ShowOnly(*FindWeaponPart(object, slot), object);
    });
}

} // namespace menu
