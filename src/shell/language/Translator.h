#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Event.h"
#include "shell/settings/Settings.h"

namespace shell {

/// Selects the language: one of the files in data/Languages, by name. All visible texts change at once. To show a
/// translated text, use core::LocalisedText; TranslatorExtensions.h has the texts for ids and enums.
class ITranslator {
public:
    virtual ~ITranslator() = default;
    virtual const std::string& CurrentLanguage() const = 0;
    /// Changes the language, and the player's language setting.
    virtual void SetLanguage(const std::string& language) = 0;
    virtual std::vector<std::string> GetAllLanguages() const = 0;

    /// Raised when the language has changed, for texts that don't update themselves. The text widgets of the UI do.
    core::Event<> OnLanguageChange;
};

/// A language that replaces the player's setting without being stored. Cleared when the player chooses another one.
struct StartLanguage {
    std::string& Name;
};

/// Starts with the language that was last chosen, or English if none has been chosen.
class Translator final : public core::Implements<ITranslator, core::IInitializable, core::IDisposable> {
public:
    Translator(IGameSettingsProvider& gameSettings, StartLanguage* start)
        : _gameSettings(gameSettings), _start(start) {}

    void Initialize() override;
    void Dispose() override { OnLanguageChange.Clear(); }

    const std::string& CurrentLanguage() const override;
    void SetLanguage(const std::string& language) override;
    std::vector<std::string> GetAllLanguages() const override;

private:
    IGameSettingsProvider& _gameSettings;
    StartLanguage* _start;
};

} // namespace shell
