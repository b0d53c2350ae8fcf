/*
 * Draws debug panels that restart the game with another item table, change the language, schedule
 * a test notification, time requests to servers and load documents by id. Each panel is a struct
 * whose call operator draws the buttons and starts the chosen action at once. Replies from the web
 * arrive later, through callbacks that write into strings, and a following drawing shows them.
 */
#include "core/config/IConfigReader.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "inventory/items/ItemDatabases.h"
#include "shell/connection/ServerAvailability.h"
#include "shell/external/ExternalData.h"
#include "shell/language/Translator.h"
#include "shell/notifications/Notifications.h"
#include "shell/startup/AppVersion.h"
#include "shell/startup/GameRestart.h"

// Panels for item tables, web services, languages and notifications.

namespace debugging {

namespace {

/// Selects the item table that the game uses until the program ends.
struct ItemVariants {
    void operator()(Gui& gui, const core::IConfigReader& records, shell::IGameRestartService& game) const {
        using inventory::InventoryDatabase;
        const std::string& played = InventoryDatabase::PlayedModelId();
        gui.Label("Weapons ABTest");
        // An empty id means that no variant has been chosen, which is shown as "Default".
        gui.Label("Current ABTest Name: " + (played.empty() ? "Default" : played));
        // The underscore is part of the prefix, so the record named exactly RawName is not
        // offered. Cutting off the prefix leaves the id: if RawName were "Table", the record
        // "Table_B" would give "B".
        const std::string beginning = core::Format("{0}_", InventoryDatabase::RawName);
        for (const std::string& record : records.Names()) {
            if (record.starts_with(beginning) && gui.Button(record.substr(beginning.size()), PanelWidth)) {
                // The id has to be set before the restart, so that the restarted game finds the
                // new choice.
                InventoryDatabase::SetModelId(record.substr(beginning.size()));
                game.Restart();
            }
        }
    }
};

struct Languages {
    void operator()(Gui& gui, shell::ITranslator& translator) const {
        for (const std::string& language : translator.GetAllLanguages()) {
            if (gui.Button(language, 190)) {
                translator.SetLanguage(language);
            }
            gui.Space(5);
        }
    }
};

struct Notifications {
    void operator()(Gui& gui, shell::NotificationBuilder& notifications) const {
        // Used for both the caption and the delay, so the two can't disagree.
        constexpr int32_t Seconds = 20;
        if (gui.Button(core::Format("Test push (fires after {0})", Seconds), PanelWidth)) {
            notifications.AddTestNotification(shell::NotificationType::DailyReward, Seconds);
        }
    }
};

/// Checks which servers the game can reach.
struct Internet {
    std::string googlePing; // milliseconds, once there is an answer
    std::string msPing;
    // Shared by the version request and both pings. As the last member it is destroyed first,
    // before the strings that the ping callbacks write to.
    core::Lifetime request;

    void operator()(Gui& gui, shell::IAppVersionDownloader& versions, shell::IServerAvailabilityProvider& servers,
                    const shell::ServerTimeoutsConfig& links, core::Scheduler& scheduler) {
        constexpr float ButtonWidth = 190;
        // The hint replaces the panel only if there is neither a version server nor a link.
        // Otherwise each button depends on its own address.
        if (!versions.HasServer() && links.GoogleLink.empty() && links.MicrosoftLink.empty()) {
            return gui.Label("ServerTimeoutsConfig has no addresses.");
        }
        if (versions.HasServer() && gui.Button("Print CDN version", ButtonWidth)) {
            scheduler.Start(request, Print(versions));
        }
        const auto ping = [&](const char* caption, const std::string& link, std::string& answer) {
            const Gui::Group row = gui.Row();
            if (!link.empty() && gui.Button(caption, ButtonWidth)) {
                // Clears the old time, so that it can't be mistaken for the new answer.
                answer.clear();
                // The callback refers to the panel's own string, not to the parameter of this
                // lambda, so it can still write there after the lambda has returned.
                servers.GetRequestTime(request, link, [&answer](float time) { answer = core::ToText(time); });
            }
            gui.Label(answer);
        };
        ping("Check Google ping", links.GoogleLink, googlePing);
        ping("Check MS ping", links.MicrosoftLink, msPing);
    }

    // A coroutine, so version lives in its frame while GetVersion fills it in. The reference to
    // versions must stay valid until the routine ends.
    static core::Routine Print(shell::IAppVersionDownloader& versions) {
        std::string version;
        co_await versions.GetVersion(version);
        core::Logger::LogWarning("{0}", version);
    }
};

/// Loads text and images from the web by their id. Recently downloaded ones appear at once, because they are stored on
/// this device.
struct Documents {
    std::string id;
    // Shared, because the answer may arrive after the panel has been destroyed.
    std::shared_ptr<std::string> answer = std::make_shared<std::string>();

    void operator()(Gui& gui, shell::ExternalDataProvider& documents, const shell::ExternalDataConfig& config) {
        if (config.Address.empty()) {
            return gui.Label("ExternalData has no address.");
        }
        gui.Field(id, PanelWidth);
        if (gui.Button("Load text", PanelWidth)) {
            // The capture copies the shared pointer instead of using this. Text and picture
            // requests write to the same string, so whichever answer comes last is the one shown.
            documents.GetString(id, [answer = answer](const std::optional<std::string>& text) {
                *answer = text.value_or("Text not found.");
            });
        }
        if (gui.Button("Load picture", PanelWidth)) {
            documents.GetTexture(id, [answer = answer](const std::optional<shell::Bitmap>& picture) {
                *answer =
                    picture ? core::Format("{0} x {1} pixels", picture->width, picture->height) : "Picture not found.";
            });
        }
        gui.Text(*answer, PanelWidth);
    }
};

} // namespace

void AddServicePanels(core::Container& menu) {
    AddPanel<ItemVariants>(menu, "ABTest");
    AddPanel<Internet>(menu, "Internet");
    AddPanel<Documents>(menu, "Documents");
    AddPanel<Languages>(menu, "Languages", EDebugPanelType::Hot);
    AddPanel<Notifications>(menu, "Pushes");
}

} // namespace debugging
