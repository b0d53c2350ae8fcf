#pragma once

#include "core/runtime/Event.h"
#include "platform/scene/SceneObject.h"

#include <array>
#include <functional>
#include <map>
#include <optional>

namespace platform {

enum class LoadSceneMode { Single, Additive };

/// A set of objects that come and go together.
class Scene final : public HandleTarget {
public:
    const std::string& Name() const { return _name; }
    std::span<const std::unique_ptr<SceneObject>> Roots() const { return _roots; }
    /// A root object; inactive until the scene has loaded.
    SceneObject& Add(std::string_view name);

private:
    friend class SceneObject;
    friend class SceneTree;

    Scene(SceneTree& tree, std::string_view name) : _tree(tree), _name(name) {}

    SceneTree& _tree;
    std::string _name;
    bool _isLoaded = false;
    std::vector<std::unique_ptr<SceneObject>> _roots;
};

/// Builds a part of a scene; one step runs per frame.
using SceneStep = std::function<void(Scene&)>;

/// A scene on its way in.
class SceneLoading {
public:
    float Progress() const { return _isDone ? 1.0f : static_cast<float>(_stepsDone) / (_steps.size() + 1); }
    bool IsDone() const { return _isDone; }
    /// A step threw; nothing of the scene stayed and the earlier scenes are as they were.
    bool HasFailed() const { return _failure.has_value(); }
    /// What the step said of it; empty when none threw.
    std::string Failure() const { return _failure.value_or(""); }
    /// Null before the loading is done, and once the scene is unloaded again.
    Scene* Result() const { return _isDone && !_failure ? _result.Get() : nullptr; }

private:
    friend class SceneTree;

    std::vector<SceneStep> _steps;
    size_t _stepsDone = 0;
    LoadSceneMode _mode = LoadSceneMode::Single;
    std::unique_ptr<Scene> _scene;
    Handle<Scene> _result;
    bool _isDone = false;
    std::optional<std::string> _failure;
};

/// All scenes with their objects, and the passes over their components. Complete without any drawing.
class SceneTree {
public:
    SceneTree();
    ~SceneTree();

    /// A root object of the active scene.
    SceneObject& Add(std::string_view name);
    /// The first active object of that name; null when there is none.
    SceneObject* Find(std::string_view name) const;
    /// Moves a root object (or the root above it) out of its scene, so that no scene load destroys it.
    void KeepAcrossScenes(SceneObject& object);
    /// The objects that are kept across scenes.
    std::span<const std::unique_ptr<SceneObject>> Kept() const { return _keptScene->Roots(); }

    void RegisterScene(std::string_view name, std::vector<SceneStep> steps);
    /// Begins with the next frame. An unknown name is an error.
    std::shared_ptr<const SceneLoading> Load(std::string_view name, LoadSceneMode mode = LoadSceneMode::Single);
    /// Ends the scene at the end of the frame.
    void Unload(Scene& scene);
    /// Ends all scenes: their objects rest at once. New ones go into an empty scene, from the next frame on.
    void UnloadAll();

    /// The scene where new objects go. Never one that is still loading.
    Scene& ActiveScene() const { return *_activeScene; }
    void SetActiveScene(Scene& scene);
    /// Null when no such scene is loaded.
    Scene* FindScene(std::string_view name) const;

    core::Event<Scene&, LoadSceneMode> OnSceneLoaded;
    /// The scene's objects are gone by then.
    core::Event<Scene&> OnSceneUnloaded;
    core::Event<Scene&, Scene&> OnActiveSceneChanged;

    // What the host calls, in this order, once per frame; each pass starts the components that are new.
    void FixedUpdate(float fixedSeconds);
    void Update(float deltaSeconds);
    void LateUpdate(float deltaSeconds);
    /// Destroys what was asked to go and takes the next step of loading.
    void EndFrame();

    void Draw(DrawList& list);
    void DrawDebug(DebugLines& lines);
    void ApplicationPause(bool isPaused);
    void ApplicationQuit();

    size_t ObjectCount() const { return _objectCount; }

private:
    friend class Component;
    friend class SceneObject;

    template <class F>
    void RunHook(Hook hook, const char* name, F&& call);
    void StartNew();
    void DestroyWaiting();
    template <class F>
    void ForEachFrom(SceneObject& object, const F& call);
    void DestroyObject(SceneObject& object);
    void DestroyComponent(Component& component);
    void RemoveDead();
    void EmptyScene(Scene& scene);
    void TakeLoadingStep();
    void FinishLoading(SceneLoading& loading);
    Scene& OpenEmptyScene();
    void CloseScene(Scene& scene);

    std::vector<std::unique_ptr<Scene>> _scenes;
    std::unique_ptr<Scene> _keptScene;
    Scene* _activeScene = nullptr;
    std::map<std::string, std::vector<SceneStep>, std::less<>> _sceneSteps;
    std::vector<std::shared_ptr<SceneLoading>> _loadings;

    std::array<std::vector<Component*>, static_cast<size_t>(Hook::Count)> _hooked;
    std::vector<Handle<Component>> _toStart;
    std::vector<Handle<SceneObject>> _objectsToDestroy;
    std::vector<Handle<Component>> _componentsToDestroy;
    std::vector<Handle<Scene>> _scenesToUnload;
    std::vector<std::unique_ptr<SceneObject>> _deadObjects;
    std::vector<std::unique_ptr<Component>> _deadComponents;
    size_t _objectCount = 0;
};

} // namespace platform
