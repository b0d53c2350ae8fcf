/*
 * Switches the language in the shared core::Languages and keeps the player's setting in step with
 * it.
 */
#include "shell/language/Translator.h"

#include "core/text/Languages.h"

namespace shell {

void Translator::Initialize() {
    core::Languages::Shared().SetLanguage(_start ? _start->Name : _gameSettings.Data().SystemLanguage);
}

const std::string& Translator::CurrentLanguage() const {
    return core::Languages::Shared().Current();
}

void Translator::SetLanguage(const std::string& language) {
    if (language != CurrentLanguage()) {
        core::Languages::Shared().SetLanguage(language);
        OnLanguageChange();
        // Reads the language back, so the setting holds what core::Languages really uses.
        // Listeners have already run and must ask CurrentLanguage().
        _gameSettings.Data().SystemLanguage = CurrentLanguage();
        if (_start) {
            _start->Name.clear();
        }
    }
}

std::vector<std::string> Translator::GetAllLanguages() const {
    return core::Languages::Shared().Names();
}

} // namespace shell
