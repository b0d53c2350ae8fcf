#include "shell/scenes/LoadScreenPresenter.h"

#include "core/config/DataFolder.h"
#include "core/logging/Logger.h"
#include "match/GameModeHelper.h"
#include "platform/drawing/Picture.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

#include <algorithm>
#include <filesystem>

namespace shell {

using platform::Plain;
using platform::Words;

/// Null for a map without one.
static std::shared_ptr<const platform::Texture> PictureOf(const std::string& map) {
    const std::string file = core::DataPath("Places/" + map + ".png");
    if (!std::filesystem::exists(file)) {
        return nullptr;
    }
    try {
        const platform::Picture picture = platform::Picture::LoadPng(file);
        const size_t count = picture.pixels.size() / 3;
        platform::Texture texture{picture.width, picture.height};
        texture.pixels.resize(4 * count, 255);
        for (size_t i = 0; i < count; ++i) {
            std::copy_n(&picture.pixels[3 * i], 3, &texture.pixels[4 * i]);
        }
        return std::make_shared<const platform::Texture>(std::move(texture));
    } catch (const std::exception& error) {
        core::Logger::LogException(error); // one can play without it
        return nullptr;
    }
}

void LoadScreenPresenter::StartLoad(const players::MatchInfo& destination) {
    const game::EGameMode gameMode = destination.GameMode;
    const game::EGameSubMode subMode = destination.GameSubMode;
    const ELoadingHintTemplateKind kind = _hints.GetHintKind(gameMode);
    const bool isTutorial = gameMode == game::EGameMode::Tutorial; // which explains itself
    const Words hint = isTutorial ? Words()
                       : match::GameModeHelper::IsVariant(gameMode, subMode)
                           ? TranslatorExtensions::GetMatchGoal(gameMode, subMode)
                           : Words("Tutorial/Hints." + core::ToText(kind));
    _view.Show();
    if (match::GameModeHelper::CanBePlayed(gameMode) || gameMode == game::EGameMode::BattleRoyale) {
        _view.ShowTexts(
            IconsDatabaseExtensions::GetGameSubModeIcon(_icons, match::GameModeHelper::GetFirstSubMode(gameMode)),
            TranslatorExtensions::GetMatchName(gameMode, subMode), TranslatorExtensions::GetMapName(destination.Scene),
            hint);
    } else {
        _view.ShowTexts({}, Plain("Fracas"), isTutorial ? Words("SourceExp.TutorialWin") : Words("Windows/Main"), hint);
    }
    const game::SceneLoadingInfo* info = _scenes.TryGet(destination.Scene);
    _view.ShowPlace(info ? PictureOf(info->SceneWithMap) : nullptr);
    _view.Progress().ResetAsyncCounter();
    _view.Progress().SetProgress(0.15f);
}

void LoadScreenPresenter::SetProgress(float progress) {
    _view.Show();
    _view.Progress().SetProgress(progress);
}

void LoadScreenPresenter::SetOperation(std::shared_ptr<const platform::SceneLoading> loading) {
    _view.Show();
    _view.Progress().SetOperation(std::move(loading));
}

void LoadScreenPresenter::SetFinalOperation(std::shared_ptr<const platform::SceneLoading> loading) {
    SetOperation(std::move(loading));
    _view.ShowTexts({}, {}, {}, {});
    _view.ShowPlace(nullptr);
    _view.Leave();
}

void LoadScreenPresenter::ShowFailure(const std::string& reason, std::function<void()> onWayBack) {
    _view.Show();
    _view.ShowFailure(reason, std::move(onWayBack));
}

} // namespace shell
