#pragma once

#include "core/container/Implements.h"
#include "reports/Metrics.h"
#include "shell/connection/ConnectionSettings.h"
#include "storage/IDataService.h"

namespace reports {

/// Whether the player has accepted the privacy policy and the terms on this device. Always true if the game has
/// neither.
class PrivacyConsent final : public core::Implements<reports::IReportsConsent> {
public:
    PrivacyConsent(storage::IDataService& store, const shell::SocialSettings& pages) : _store(store), _pages(pages) {}

    bool IsGiven() const override {
        return (_pages.PrivacyPolicy.empty() && _pages.Terms.empty()) || _store.GetBool(Key);
    }
    void Give() {
        _store.SetBool(Key, true);
        _store.Save();
        OnGiven();
    }

private:
    static constexpr const char* Key = "AcceptTerms";

    storage::IDataService& _store;
    const shell::SocialSettings& _pages;
};

} // namespace reports
