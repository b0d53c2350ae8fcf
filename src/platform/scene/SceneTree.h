#pragma once

#include "core/runtime/Event.h"
#include "platform/scene/SceneObject.h"

#include <array>
#include <functional>
#include <map>
#include <optional>

namespace platform {

enum class LoadSceneMode { Single, Additive };

/// A set of objects that are loaded and unloaded together.
class Scene final : public HandleTarget {
public:
    const std::string& Name() const { return _name; }
    std::span<const std::unique_ptr<SceneObject>> Roots() const { return _roots; }
    /// Adds a root object. It is inactive until the scene has loaded.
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

/// Builds a part of a scene. One step runs per frame.
using SceneStep = std::function<void(Scene&)>;

/// A scene that is being loaded.
class SceneLoading {
public:
    float Progress() const { return _isDone ? 1.0f : static_cast<float>(_stepsDone) / (_steps.size() + 1); }
    bool IsDone() const { return _isDone; }
    /// Whether a step has thrown an error. The new scene is then discarded, and the previous scenes are unchanged.
    bool HasFailed() const { return _failure.has_value(); }
    /// Returns the error of the failed step, or an empty string if none has failed.
    std::string Failure() const { return _failure.value_or(""); }
    /// Returns the loaded scene; null until loading is done, if it has failed, and once the scene is unloaded.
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

/// All scenes with their objects, and the update passes over their components. Works without a renderer.
class SceneTree {
public:
    SceneTree();
    ~SceneTree();

    /// Adds a root object to the active scene.
    SceneObject& Add(std::string_view name);
    /// Returns the first active object with this name, in the order of the hierarchy; null if there is none. Objects
    /// that are kept across scenes come last.
    SceneObject* Find(std::string_view name) const;
    /// Moves an object out of its scene, together with its root and everything below that, so that loading scenes
    /// doesn't destroy it.
    void KeepAcrossScenes(SceneObject& object);
    /// Returns the root objects that are kept across scenes.
    std::span<const std::unique_ptr<SceneObject>> Kept() const { return _keptScene->Roots(); }

    void RegisterScene(std::string_view name, std::vector<SceneStep> steps);
    /// Loads a scene, with one step at the end of each frame. Throws if the name is unknown.
    std::shared_ptr<const SceneLoading> Load(std::string_view name, LoadSceneMode mode = LoadSceneMode::Single);
    /// Unloads the scene at the end of the frame.
    void Unload(Scene& scene);
    /// Deactivates all objects except the kept ones, and unloads their scenes at the end of the frame. Objects added
    /// before then are destroyed with them; later ones go into an empty scene.
    void UnloadAll();

    /// Returns the scene that new objects are added to. It has always finished loading.
    Scene& ActiveScene() const { return *_activeScene; }
    void SetActiveScene(Scene& scene);
    /// Returns null if no scene with this name is loaded.
    Scene* FindScene(std::string_view name) const;

    core::Event<Scene&, LoadSceneMode> OnSceneLoaded;
    /// Raised when the scene's objects have already been destroyed.
    core::Event<Scene&> OnSceneUnloaded;
    core::Event<Scene&, Scene&> OnActiveSceneChanged;

    // Called by the host in each frame, in this order. Each pass first starts new components.
    void FixedUpdate(float fixedSeconds);
    void Update(float deltaSeconds);
    void LateUpdate(float deltaSeconds);
    /// Destroys marked objects, unloads marked scenes, and runs the next loading step.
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
    void DestroyMarked();
    template <class F>
    void ForEachFrom(SceneObject& object, const F& call);
    void DestroyObject(SceneObject& object);
    void DestroyComponent(Component& component);
    void RemoveDead();
    void EmptyScene(Scene& scene);
    void RunLoadingStep();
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
