/*
 * Keeps the hierarchy, activity and pose of scene objects consistent. An object is owned by the
 * list of its parent or, for a root, of its scene, and reparenting moves that ownership. Activity
 * flows downwards: a change updates the object's components first and then its children. World
 * poses are computed on demand from the parents and cached until a local pose or a parent changes.
 * Components are registered with the tree here, for the hooks they override.
 */
#include "platform/scene/SceneObject.h"

#include "platform/scene/SceneTree.h"

#include <algorithm>

namespace platform {

namespace {

// Divides by component and gives 0 for a zero divisor: (6, 5, 4) / (2, 0, 4) is (3, 0, 1).
core::Vector3 Divide(const core::Vector3& a, const core::Vector3& b) {
    const auto divide = [](float x, float y) { return y == 0 ? 0 : x / y; };
    return {divide(a.x(), b.x()), divide(a.y(), b.y()), divide(a.z(), b.z())};
}

} // namespace

SceneObject::SceneObject(SceneTree& tree, Scene& scene, SceneObject* parent, std::string_view name)
    : _tree(tree), _scene(&scene), _parent(parent), _name(name) {
    // No hooks need to run for this, as a new object has no components yet.
    _isActive = parent ? parent->_isActive : scene._isLoaded;
    ++_tree._objectCount;
}

SceneObject::~SceneObject() {
    --_tree._objectCount;
}

void SceneObject::SetActive(bool isActive) {
    _isSelfActive = isActive;
    RefreshActive();
}

void SceneObject::RefreshActive() {
    const bool isActive = !_isDestroyed && _isSelfActive && (_parent ? _parent->_isActive : _scene->_isLoaded);
    if (isActive == _isActive) {
        return;
    }
    _isActive = isActive;
    // A hook may deactivate or reactivate the object. That nested call has then already updated all components, so the
    // loop stops.
    for (size_t i = 0; i < _components.size() && _isActive == isActive; ++i) {
        if (isActive) {
            // Creation comes first because RefreshRunning treats a component that isn't created as
            // not running.
            _components[i]->CreateOnce();
        }
        _components[i]->RefreshRunning();
    }
    // The children read this object's _isActive, so they can only be refreshed once it is set.
    ForEach(_children, [](SceneObject& child) { child.RefreshActive(); });
    if (!_isActive) {
        _activeLifetime.End();
    }
}

core::Lifetime& SceneObject::ActiveLifetime() {
    if (!_isActive) {
        throw core::InvalidOperationError("'" + _name + "' is inactive, so nothing can run on it");
    }
    return _activeLifetime;
}

SceneObject& SceneObject::AddChild(std::string_view name) {
    _children.emplace_back(new SceneObject(_tree, *_scene, this, name));
    return *_children.back();
}

void SceneObject::SetParent(SceneObject* parent, KeepPose keep) {
    if (parent == _parent) {
        return;
    }
    if (parent && (parent == this || parent->IsDescendantOf(*this))) {
        throw core::ArgumentError("'" + _name + "' can't be its own descendant", "parent");
    }
    // These are copies, taken before the move, because the world pose depends on the parent that
    // is about to change.
    const core::Vector3 position = Position();
    const core::Quaternion rotation = Rotation();
    const core::Vector3 scale = Scale();

    // Detach looks in the list of the current parent or scene, so it must run before either
    // pointer changes. Siblings() below then finds the new list.
    std::unique_ptr<SceneObject> self = Detach();
    _parent = parent;
    if (parent) {
        MoveToScene(*parent->_scene);
    }
    Siblings().push_back(std::move(self));
    InvalidateWorldPose();
    if (keep == KeepPose::World) {
        SetPositionAndRotation(position, rotation);
        // A world scale of 6 under a parent scaled by 2 becomes a local scale of 3. Under a parent
        // scaled by 0, it becomes 0.
        SetLocalScale(parent ? Divide(scale, parent->Scale()) : scale);
    }
    // The new parent may differ in activity from the old one, whichever pose is kept.
    RefreshActive();
}

SceneObject::Objects& SceneObject::Siblings() const {
    return _parent ? _parent->_children : _scene->_roots;
}

SceneObject* SceneObject::FindInChildren(std::string_view name) const {
    for (const auto& child : _children) {
        if (child->Name() == name) {
            return child.get();
        }
        if (SceneObject* found = child->FindInChildren(name)) {
            return found;
        }
    }
    return nullptr;
}

size_t SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    return std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin();
}

void SceneObject::SetSiblingIndex(size_t index) {
    std::unique_ptr<SceneObject> self = Detach();
    auto& siblings = Siblings();
    // The index counts the list without this object. Moving A in A, B, C to index 2 gives B, C, A,
    // and any larger index does the same.
    siblings.insert(siblings.begin() + std::min(index, siblings.size()), std::move(self));
}

// Hands ownership to the caller, who must store the result or the object is freed. _parent and
// _scene still name the old place afterwards.
std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = Siblings();
    const auto it = siblings.begin() + SiblingIndex();
    std::unique_ptr<SceneObject> self = std::move(*it);
    siblings.erase(it);
    return self;
}

// Only updates the scene pointers of the subtree. Moving the owning pointer between lists is up to
// the caller.
void SceneObject::MoveToScene(Scene& scene) {
    _scene = &scene;
    for (const auto& child : _children) {
        child->MoveToScene(scene);
    }
}

bool SceneObject::IsDescendantOf(const SceneObject& ancestor) const {
    return _parent && (_parent == &ancestor || _parent->IsDescendantOf(ancestor));
}

void SceneObject::Destroy() {
    // Hooks for disabling run now, while the object's handles stay valid until the end of the
    // frame.
    SetActive(false);
    _tree._objectsToDestroy.emplace_back(*this);
}

void SceneObject::Attach(std::unique_ptr<Component> component, uint32_t hooks) {
    Component& added = *component;
    added._object = this;
    _components.push_back(std::move(component));
    for (size_t hook = 0; hook < _tree._hooked.size(); ++hook) {
        // Each bit selects the list with the same index in Hook: 0b1010 registers the component
        // for Update and LateUpdate.
        if (hooks & 1u << hook) {
            _tree._hooked[hook].push_back(&added);
        }
    }
    // On an inactive object, the component waits for RefreshActive to create it.
    if (_isActive) {
        added.CreateOnce();
        added.RefreshRunning();
    }
}

void SceneObject::SetLocalPosition(const core::Vector3& position) {
    _localPosition = position;
    InvalidateWorldPose();
}

void SceneObject::SetLocalRotation(const core::Quaternion& rotation) {
    _localRotation = rotation;
    InvalidateWorldPose();
}

void SceneObject::SetLocalScale(const core::Vector3& scale) {
    _localScale = scale;
    InvalidateWorldPose();
}

core::Vector3 SceneObject::Scale() const {
    return _parent ? core::Vector3(_localScale * _parent->Scale()) : _localScale;
}

void SceneObject::SetPosition(const core::Vector3& position) {
    SetLocalPosition(_parent ? _parent->ToLocal(position) : position);
}

void SceneObject::SetRotation(const core::Quaternion& rotation) {
    // World() multiplies the parent's rotation from the left, so its inverse goes on the left
    // here.
    SetLocalRotation(_parent ? core::Quaternion(_parent->Rotation().inverse() * rotation) : rotation);
}

void SceneObject::SetPositionAndRotation(const core::Vector3& position, const core::Quaternion& rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

core::Vector3 SceneObject::ToLocal(const core::Vector3& worldPoint) const {
    const btVector3 offset = worldPoint - Position();
    // A scale of 0 on any axis makes the basis singular. The plain world offset is then returned
    // instead of inverting it.
    return Basis().determinant() == 0 ? offset : Basis().inverse() * offset;
}

const SceneObject::WorldPose& SceneObject::World() const {
    if (!_isWorldPoseValid) {
        // Scales the columns of the rotation matrix, so a point is scaled along the local axes
        // before it is rotated.
        const btMatrix3x3 basis = btMatrix3x3(_localRotation).scaled(_localScale);
        if (_parent) {
            // This also caches the poses of all parents, so a valid pose never has an invalid one
            // above it. InvalidateWorldPose relies on that when it stops early.
            const WorldPose& above = _parent->World();
            _world.basis = above.basis * basis;
            _world.rotation = above.rotation * _localRotation;
            _world.position = above.basis * _localPosition + above.position;
        } else {
            _world = {basis, _localRotation, _localPosition};
        }
        _isWorldPoseValid = true;
    }
    return _world;
}

/// Discards the cached poses of this object and everything below it. If this object's pose isn't cached, there are no
/// cached poses below it either.
void SceneObject::InvalidateWorldPose() {
    if (_isWorldPoseValid) {
        _isWorldPoseValid = false;
        for (const auto& child : _children) {
            child->InvalidateWorldPose();
        }
    }
}

} // namespace platform
