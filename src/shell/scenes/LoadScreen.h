#pragma once

#include "platform/scene/SceneTree.h"
#include "players/registry/PlayerInfo.h"

#include <functional>
#include <memory>
#include <string>

namespace shell {

/// The load screen, which covers every scene switch. The code that completes the next scene's startup must hide it.
class ILoadScreenPresenter {
public:
    virtual ~ILoadScreenPresenter() = default;
    virtual void StartLoad(const players::MatchInfo& destination) = 0;
    /// Sets the progress, from 0 to 1.
    virtual void SetProgress(float progress) = 0;
    /// Makes the bar follow the loading of a scene. Each of the two parts of a scene switch has its own share of the
    /// bar.
    virtual void SetOperation(std::shared_ptr<const platform::SceneLoading> loading) = 0;
    /// Shows the progress of a restart of the game. The screen survives the restart and removes itself a moment later.
    virtual void SetFinalOperation(std::shared_ptr<const platform::SceneLoading> loading) = 0;
    /// Shows an error message and a button that calls `onGoBack`.
    virtual void ShowFailure(const std::string& reason, std::function<void()> onGoBack) = 0;
    virtual void Hide() = 0;
    /// Whether the screen is visible and not yet fading out.
    virtual bool IsShown() const = 0;
};

} // namespace shell
