/*
 * Runs the frame of a set of scenes: hook passes over components, deferred destruction, and
 * loading in steps. Each pass first starts new components and then walks the list of those that
 * override its hook. Destroying an object or component runs its last hooks, empties its handles
 * and parks it in a dead list. RemoveDead frees it later, since the hook lists hold plain
 * pointers. EndFrame ties this together by destroying, unloading, advancing one load and cleaning
 * up, so it has to follow the frame's passes. At least one scene stays open throughout, so there
 * is one to be active.
 */
#include "platform/scene/SceneTree.h"

#include "platform/scene/Guard.h"

#include <algorithm>

namespace platform {

namespace {

// An inactive object hides everything below it, so its children aren't searched.
SceneObject* FindActive(std::span<const std::unique_ptr<SceneObject>> objects, std::string_view name) {
    for (const auto& object : objects) {
        if (!object->IsActive()) {
            continue;
        }
        if (object->Name() == name) {
            return object.get();
        }
        if (SceneObject* found = FindActive(object->Children(), name)) {
            return found;
        }
    }
    return nullptr;
}

} // namespace

SceneObject& Scene::Add(std::string_view name) {
    _roots.emplace_back(new SceneObject(_tree, *this, nullptr, name));
    return *_roots.back();
}

SceneTree::SceneTree() {
    // This scene is held apart from _scenes, so UnloadAll and single-mode loads leave its objects
    // alone.
    _keptScene.reset(new Scene(*this, "Kept"));
    _keptScene->_isLoaded = true;
    _activeScene = &OpenEmptyScene();
}

SceneTree::~SceneTree() {
    for (auto& scene : _scenes) {
        EmptyScene(*scene);
    }
    EmptyScene(*_keptScene);
    for (auto& loading : _loadings) {
        EmptyScene(*loading->_scene);
    }
    // The destructors of the objects still use this tree, so they must run before its members are
    // gone.
    RemoveDead();
    for (auto& loading : _loadings) {
        loading->_scene.reset(); // callers may still own the SceneLoading
    }
}

Scene& SceneTree::OpenEmptyScene() {
    _scenes.emplace_back(new Scene(*this, ""));
    _scenes.back()->_isLoaded = true;
    return *_scenes.back();
}

SceneObject& SceneTree::Add(std::string_view name) {
    return _activeScene->Add(name);
}

SceneObject* SceneTree::Find(std::string_view name) const {
    for (const auto& scene : _scenes) {
        if (SceneObject* found = FindActive(scene->Roots(), name)) {
            return found;
        }
    }
    return FindActive(_keptScene->Roots(), name);
}

// Moves the whole hierarchy of the object, since a child is in the same scene as its parent.
void SceneTree::KeepAcrossScenes(SceneObject& object) {
    SceneObject* root = &object;
    while (root->Parent()) {
        root = root->Parent();
    }
    if (root->_scene != _keptScene.get()) {
        std::unique_ptr<SceneObject> self = root->Detach();
        root->MoveToScene(*_keptScene);
        _keptScene->_roots.push_back(std::move(self));
        // A root taken from a scene that is still loading becomes active here, because the kept
        // scene counts as loaded.
        root->RefreshActive();
    }
}

// Update passes

template <class F>
void SceneTree::RunHook(Hook hook, const char* name, F&& call) {
    // Starting comes first, so that OnStarted precedes the first recurring hook.
    StartNew();
    const auto& hooked = _hooked[static_cast<size_t>(hook)];
    // Components that are added, or activated for the first time, during a pass only take part in later passes.
    for (size_t i = 0, count = hooked.size(); i < count; ++i) {
        Component& component = *hooked[i];
        if (component._isRunning && component._isStarted) {
            RunGuarded([&] { return component.Describe(name); }, [&] { call(component); });
        }
    }
}

void SceneTree::StartNew() {
    // OnStarted may enable further components. They are appended to this list and started by the
    // same loop, which is why it uses an index and reads the size each time.
    for (size_t i = 0; i < _toStart.size(); ++i) {
        Component* component = _toStart[i].Get();
        if (component && component->_isRunning && !component->_isStarted) {
            component->_isStarted = true;
            RunGuarded([&] { return component->Describe("OnStarted"); }, [&] { component->OnStarted(); });
        }
    }
    _toStart.clear();
}

void SceneTree::FixedUpdate(float fixedSeconds) {
    RunHook(Hook::FixedUpdate, "OnFixedUpdate", [=](Component& c) { c.OnFixedUpdate(fixedSeconds); });
}

void SceneTree::Update(float deltaSeconds) {
    RunHook(Hook::Update, "OnUpdate", [=](Component& c) { c.OnUpdate(deltaSeconds); });
}

void SceneTree::LateUpdate(float deltaSeconds) {
    // The second pass starts new components again, so one that was added during OnAnimate can
    // already take part in the late update.
    RunHook(Hook::Animate, "OnAnimate", [=](Component& c) { c.OnAnimate(deltaSeconds); });
    RunHook(Hook::LateUpdate, "OnLateUpdate", [=](Component& c) { c.OnLateUpdate(deltaSeconds); });
}

void SceneTree::Draw(DrawList& list) {
    RunHook(Hook::Draw, "OnDraw", [&](Component& c) { c.OnDraw(list); });
}

void SceneTree::DrawDebug(DebugLines& lines) {
    RunHook(Hook::DrawDebug, "OnDrawDebug", [&](Component& c) { c.OnDrawDebug(lines); });
}

void SceneTree::ApplicationPause(bool isPaused) {
    RunHook(Hook::ApplicationPause, "OnApplicationPause", [=](Component& c) { c.OnApplicationPause(isPaused); });
}

void SceneTree::ApplicationQuit() {
    RunHook(Hook::ApplicationQuit, "OnApplicationQuit", [](Component& c) { c.OnApplicationQuit(); });
}

// Destroying

void SceneTree::EndFrame() {
    // Marked items go before scenes are closed. The second call below handles what hooks,
    // listeners and the loading step have marked since then.
    DestroyMarked();
    for (size_t i = 0; i < _scenesToUnload.size(); ++i) {
        if (Scene* scene = _scenesToUnload[i].Get()) {
            CloseScene(*scene);
        }
    }
    _scenesToUnload.clear();
    RunLoadingStep();
    DestroyMarked();
    RemoveDead();
}

void SceneTree::DestroyMarked() {
    for (size_t i = 0; i < _componentsToDestroy.size(); ++i) {
        // An item that was marked twice has an empty handle the second time and is skipped.
        if (Component* component = _componentsToDestroy[i].Get()) {
            DestroyComponent(*component);
        }
    }
    _componentsToDestroy.clear();
    for (size_t i = 0; i < _objectsToDestroy.size(); ++i) {
        if (SceneObject* object = _objectsToDestroy[i].Get()) {
            DestroyObject(*object);
        }
    }
    _objectsToDestroy.clear();
}

void SceneTree::DestroyComponent(Component& component) {
    component._isDestroyed = true;
    // With _isDestroyed set, this disables the component if it was running, so OnDisabled precedes
    // OnDestroyed.
    component.RefreshRunning();
    if (component._isCreated) {
        RunGuarded([&] { return component.Describe("OnDestroyed"); }, [&] { component.OnDestroyed(); });
    }
    component.InvalidateHandles();
    auto& components = component._object->_components;
    // The position is looked up after the hooks, as they may have added components and moved the
    // list's storage.
    const auto it = std::ranges::find(components, &component, &std::unique_ptr<Component>::get);
    _deadComponents.push_back(std::move(*it));
    components.erase(it);
}

// Visits the object itself and then everything below it, parents before children.
template <class F>
void SceneTree::ForEachFrom(SceneObject& object, const F& call) {
    call(object);
    SceneObject::ForEach(object._children, [&](SceneObject& child) { ForEachFrom(child, call); });
}

void SceneTree::DestroyObject(SceneObject& object) {
    // Keeps hooks from reactivating the object. Those below it stay inactive through their parent.
    object._isDestroyed = true;
    object.RefreshActive();
    ForEachFrom(object, [](SceneObject& below) {
        for (size_t i = 0; i < below._components.size(); ++i) {
            Component& component = *below._components[i];
            // The exchange lets OnDestroyed run once even if an object is visited twice.
            // Components that were never created are only marked.
            if (!std::exchange(component._isDestroyed, true) && component._isCreated) {
                RunGuarded([&] { return component.Describe("OnDestroyed"); }, [&] { component.OnDestroyed(); });
            }
        }
    });
    // A separate pass keeps all handles within the hierarchy usable until each OnDestroyed has
    // run. It also marks components that those hooks added, so that RemoveDead drops them from the
    // hook lists.
    ForEachFrom(object, [](SceneObject& below) {
        below.InvalidateHandles();
        for (const auto& component : below._components) {
            component->_isDestroyed = true;
            component->InvalidateHandles();
        }
    });
    _deadObjects.push_back(object.Detach());
}

/// Frees all destroyed objects and components, after removing the components from the lists in _hooked.
void SceneTree::RemoveDead() {
    if (_deadObjects.empty() && _deadComponents.empty()) {
        return;
    }
    // This reads the components, so it has to happen before they are freed.
    for (auto& hooked : _hooked) {
        std::erase_if(hooked, [](const Component* component) { return component->_isDestroyed; });
    }
    _deadComponents.clear();
    _deadObjects.clear();
}

void SceneTree::EmptyScene(Scene& scene) {
    // Hooks may add new roots while others are destroyed, so this repeats until none are left.
    while (!scene._roots.empty()) {
        DestroyObject(*scene._roots.back());
    }
}

// Scenes

void SceneTree::RegisterScene(std::string_view name, std::vector<SceneStep> steps) {
    _sceneSteps.insert_or_assign(std::string(name), std::move(steps));
}

// Only queues the loading. EndFrame runs its steps, and the new scene isn't in _scenes until they
// are done.
std::shared_ptr<const SceneLoading> SceneTree::Load(std::string_view name, LoadSceneMode mode) {
    const auto steps = _sceneSteps.find(name);
    if (steps == _sceneSteps.end()) {
        throw core::ArgumentError("There is no scene '" + std::string(name) + "'", "name");
    }
    auto loading = std::make_shared<SceneLoading>();
    loading->_steps = steps->second;
    loading->_mode = mode;
    loading->_scene.reset(new Scene(*this, name));
    _loadings.push_back(loading);
    return loading;
}

void SceneTree::Unload(Scene& scene) {
    _scenesToUnload.emplace_back(scene);
}

void SceneTree::UnloadAll() {
    for (const auto& scene : _scenes) {
        // The objects stop at once, although their scenes are only closed at the end of the frame.
        SceneObject::ForEach(scene->_roots, [](SceneObject& root) { root.SetActive(false); });
        Unload(*scene);
    }
}

void SceneTree::SetActiveScene(Scene& scene) {
    if (!scene._isLoaded) {
        throw core::InvalidOperationError("Scene '" + scene._name + "' is still loading");
    }
    if (&scene != _activeScene) {
        // The new scene is set before listeners run, so they already see it as active.
        Scene& from = *std::exchange(_activeScene, &scene);
        RunGuarded([] { return "A listener of the active scene"; }, [&] { OnActiveSceneChanged(from, scene); });
    }
}

Scene* SceneTree::FindScene(std::string_view name) const {
    const auto scene = std::ranges::find(_scenes, name, [](const auto& s) { return std::string_view(s->_name); });
    return scene == _scenes.end() ? nullptr : scene->get();
}

// Runs at most one step per call, for the oldest loading only. A scene with three steps is
// finished in its third call, and one without steps in its first.
void SceneTree::RunLoadingStep() {
    if (_loadings.empty()) {
        return;
    }
    // This copy keeps the loading alive after it is erased from the list below.
    const std::shared_ptr<SceneLoading> loading = _loadings.front();
    if (loading->_stepsDone < loading->_steps.size()) {
        RunGuarded([&] { return "Loading scene '" + loading->_scene->_name + "'"; },
                   [&] {
                       try {
                           loading->_steps[loading->_stepsDone](*loading->_scene);
                       } catch (const std::exception& error) {
                           loading->_failure = error.what();
                           // The message is kept for the check below, and the rethrown error is
                           // logged by RunGuarded.
                           throw;
                       }
                   });
        ++loading->_stepsDone;
    }
    // A failed scene is emptied and never joins _scenes, and its remaining steps are skipped.
    if (loading->_failure) {
        EmptyScene(*loading->_scene);
        loading->_isDone = true;
    } else if (loading->_stepsDone == loading->_steps.size()) {
        FinishLoading(*loading);
    }
    if (loading->_isDone) {
        std::erase(_loadings, loading);
    }
}

void SceneTree::FinishLoading(SceneLoading& loading) {
    Scene& scene = *loading._scene;
    std::vector<Handle<Scene>> replaced;
    if (loading._mode == LoadSceneMode::Single) {
        for (const auto& old : _scenes) {
            replaced.emplace_back(old.get());
        }
    }
    // Old objects are destroyed before the new ones become active, so their last hooks precede the
    // first OnCreated of the new scene.
    for (const auto& old : replaced) {
        EmptyScene(*old);
    }
    _scenes.push_back(std::move(loading._scene));
    loading._result = scene;
    loading._isDone = true;
    // SetActiveScene throws for a scene that isn't loaded, so the flag must be set first.
    scene._isLoaded = true;
    if (loading._mode == LoadSceneMode::Single) {
        SetActiveScene(scene);
    }
    // The new scene is already listed and active, so closing the last old one neither opens an
    // empty scene nor changes the active one.
    for (const auto& old : replaced) {
        CloseScene(*old);
    }
    // The objects were built inactive while the scene was loading. This is where their components
    // are created and enabled.
    SceneObject::ForEach(scene._roots, [](SceneObject& root) { root.RefreshActive(); });
    RunGuarded([] { return "A listener of loaded scenes"; }, [&] { OnSceneLoaded(scene, loading._mode); });
}

void SceneTree::CloseScene(Scene& scene) {
    EmptyScene(scene);
    // Opening a replacement first ensures that another scene is there to become active.
    if (_scenes.size() == 1) {
        OpenEmptyScene();
    }
    if (_activeScene == &scene) {
        // There are at least two scenes by now, so if this one is the front, the back is a
        // different one.
        SetActiveScene(_scenes.front().get() == &scene ? *_scenes.back() : *_scenes.front());
    }
    RunGuarded([] { return "A listener of unloaded scenes"; }, [&] { OnSceneUnloaded(scene); });
    // Listeners have been told by now, so they could still use handles to the scene. The scene
    // itself is freed last, after the dead objects that point to it.
    scene.InvalidateHandles();
    RemoveDead();
    std::erase_if(_scenes, [&](const auto& each) { return each.get() == &scene; });
}

} // namespace platform
