#pragma once

#include "platform/scene/SceneTree.h"
#include "players/registry/PlayerInfo.h"

#include <functional>
#include <memory>
#include <string>

namespace shell {

/// Covers every change of scenes. Whoever finishes the start of the next one hides it.
class ILoadScreenPresenter {
public:
    virtual ~ILoadScreenPresenter() = default;
    virtual void StartLoad(const players::MatchInfo& destination) = 0;
    /// The progress goes from 0 to 1.
    virtual void SetProgress(float progress) = 0;
    /// The bar follows the loading of a scene: each of the two has its part.
    virtual void SetOperation(std::shared_ptr<const platform::SceneLoading> loading) = 0;
    /// Lets the bar follow a new start of the game: the screen outlives all else, and leaves a moment later.
    virtual void SetFinalOperation(std::shared_ptr<const platform::SceneLoading> loading) = 0;
    /// Says what went wrong, and offers the way back.
    virtual void ShowFailure(const std::string& reason, std::function<void()> onWayBack) = 0;
    virtual void Hide() = 0;
    /// Whether the screen has yet to be hidden.
    virtual bool IsShown() const = 0;
};

} // namespace shell
