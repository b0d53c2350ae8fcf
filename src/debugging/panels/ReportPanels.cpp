/*
 * Draws two debug panels, one for recorded statistics and one for sent analytics events, without
 * changing the data they show. Each is a struct whose call operator lays the panel out from the
 * services it is given, while its fields keep what is unfolded or selected from one drawing to the
 * next. A button reports its press as the return value of the call that draws it, so drawing and
 * reacting share one statement.
 */
#include "core/text/StringExtensions.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "reports/AnalyticsController.h"
#include "storage/Statistics.h"

// Panels for statistics and analytics events.

namespace debugging {

namespace {

// Gives one decimal when isShort is true and two otherwise, so 12.5 becomes "12.5" or "12.50".
std::string NumberText(double number, bool isShort = false) {
    return core::Format(isShort ? "{0:F1}" : "{0:F2}", number);
}

struct Counters {
    bool showsSession = false;
    bool showsGlobal = false;
    bool showsStopwatches = false;

    void operator()(Gui& gui, const storage::IDebugStatisticsDatabase& statistics) {
        LayOut(gui, "Session", showsSession, statistics.SessionEntries());
        LayOut(gui, "Global", showsGlobal, statistics.GlobalEntries());
        LayOut(gui, "Stopwatches", showsStopwatches, statistics.Stopwatches());
    }

    // The type of values picks the overloads of LayOutValues and TextOf, so one layout serves both
    // entries and stopwatches. isShown refers to the caller's field, which is how a press outlives
    // this call.
    static void LayOut(Gui& gui, const char* name, bool& isShown, const auto& values) {
        {
            const Gui::Group row = gui.Row();
            // XOR flips the flag on a press (true ^ true is false) and leaves it alone otherwise.
            isShown ^= gui.Button(name, 200);
            if (gui.Button("Print")) {
                core::Logger::Log("[StatisticsDebugPanel]\n{0}\n{1}", name, TextOf(values));
            }
        }
        if (isShown) {
            LayOutValues(gui, values);
            gui.Space(10);
        }
    }

    static void LayOutValues(Gui& gui, const storage::StatisticsEntries& entries) {
        constexpr float NameWidth = 125;
        constexpr float Width = 43;
        gui.Cells({{"Key", NameWidth}, {"Total", Width}, {"Average", Width}, {"Count", Width}, {"Last", Width}});
        // The map orders the rows by name. It holds views and pointers into entries, so it must
        // not outlive them.
        std::map<std::string_view, const storage::StatisticsEntry*> sorted;
        for (const auto& [name, entry] : entries) {
            sorted.emplace(name, &entry);
        }
        for (const auto& [name, entry] : sorted) {
            gui.Cells({{name, NameWidth},
                       {NumberText(entry->Total), Width},
                       {NumberText(entry->Average()), Width},
                       {NumberText(entry->Count), Width},
                       {NumberText(entry->Last), Width}});
        }
    }
    static void LayOutValues(Gui& gui, const core::Dictionary<std::string, double>& stopwatches) {
        for (const auto& [name, start] : stopwatches) {
            gui.Value(name, NumberText(start, true), 200);
        }
    }

    // Keeps the dictionary's own order, whereas the table on the panel is sorted by name.
    static std::string TextOf(const storage::StatisticsEntries& entries) {
        std::string text = "Key\tTotal\tAverage\tCount\tLast\n";
        for (const auto& [name, entry] : entries) {
            // The cast lets Count share the F2 format, so 3 is printed as 3.00.
            text += core::Format("{0}\t{1:F2}\t{2:F2}\t{3:F2}\t{4:F2}\n", name, entry.Total, entry.Average(),
                                 static_cast<double>(entry.Count), entry.Last);
        }
        return text;
    }
    static std::string TextOf(const core::Dictionary<std::string, double>& stopwatches) {
        std::string text;
        for (const auto& [name, start] : stopwatches) {
            text += core::Format("{0}\t{1:F2}\n", name, start);
        }
        return text;
    }
};

/// Shows all analytics events that have been sent, one at a time.
struct SentEvents {
    size_t index = 0;
    bool showsStorage = false;

    void operator()(Gui& gui, const reports::DebugAnalyticsController* analytics) {
        gui.Label("There is no other service to log for.");
        if (!analytics) {
            return gui.Label("Install <DebugAnalyticsController>");
        }
        const auto& sent = analytics->Sent();
        // Returning here also keeps sent.size() above zero for the remainders below.
        if (sent.empty()) {
            return gui.Label("No events");
        }
        showsStorage ^= gui.Button("Storage", PanelWidth);
        if (showsStorage) {
            for (const auto& [name, value] : analytics->Storage()) {
                gui.Value(name, value);
            }
            gui.Space(10);
        }
        {
            const Gui::Group row = gui.Row();
            // Adding the size first keeps the unsigned index from wrapping below zero: with 5
            // events at index 0, a press gives (0 + 5 - 1) % 5 = 4. Without a press, the remainder
            // leaves a valid index as it is.
            index = (index + sent.size() - gui.Button("Previous")) % sent.size();
            gui.Label(core::Format("{0}/{1}", index + 1, sent.size()), 60);
            // Wraps from the last event to the first: with 5 events, (4 + 1) % 5 is 0.
            index = (index + gui.Button("Next")) % sent.size();
        }
        const auto& event = sent[index];
        gui.Value("Timestamp", NumberText(event.Timestamp, true));
        gui.Label(core::Format("Name: \"{0}\" Parameters:{1}", event.Name, event.Parameters.Count()));
        for (const auto& [name, value] : event.Parameters) {
            gui.Value(name, TextOf(value));
        }
    }

    // bool needs its own branch, because the cast to double in the last one would show true as
    // 1.0.
    static std::string TextOf(const reports::AnalyticsValue& value) {
        return std::visit(
            []<class T>(const T& data) {
                if constexpr (std::same_as<T, reports::JsonText>) {
                    return data.text;
                } else if constexpr (std::same_as<T, bool> || std::same_as<T, std::string>) {
                    return core::ToText(data);
                } else {
                    return NumberText(static_cast<double>(data), true);
                }
            },
            value.data);
    }
};

} // namespace

void AddReportPanels(core::Container& scene) {
    AddPanel<Counters>(scene, "Statistics");
    AddPanel<SentEvents>(scene, "Analytics");
}

} // namespace debugging
