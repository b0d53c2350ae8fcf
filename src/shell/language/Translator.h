#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Event.h"
#include "shell/settings/Settings.h"

namespace shell {

/// Says which language the game speaks: one of the files in data/Languages, by its name. All that is in sight follows
/// at once. What is said are core::LocalisedText; those that belong to ids and kinds are in TranslatorExtensions.h.
class ITranslator {
public:
    virtual ~ITranslator() = default;
    virtual const std::string& CurrentLanguage() const = 0;
    /// Speaks another language, which is kept with the settings.
    virtual void SetLanguage(const std::string& language) = 0;
    virtual std::vector<std::string> GetAllLanguages() const = 0;

    /// Called for what isn't shown by a text of a view.
    core::Event<> OnLanguageChange;
};

/// Begins with the language that was chosen last, else with English.
class Translator final : public core::Implements<ITranslator, core::IInitializable, core::IDisposable> {
public:
    explicit Translator(IGameSettingsProvider& gameSettings) : _gameSettings(gameSettings) {}

    void Initialize() override;
    void Dispose() override { OnLanguageChange.Clear(); }

    const std::string& CurrentLanguage() const override;
    void SetLanguage(const std::string& language) override;
    std::vector<std::string> GetAllLanguages() const override;

private:
    IGameSettingsProvider& _gameSettings;
};

} // namespace shell
