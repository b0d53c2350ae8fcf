#pragma once

#include "app/game/DataCheck.h"
#include "core/config/ConfigFileSaver.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/container/Container.h"
#include "debugging/DebugTools.h"
#include "inventory/ItemIds.h"

#include <tuple>

// How to write a panel: most panels are a plain struct. Its fields hold what a tester has typed and selected. Its call
// operator lays out the panel; the other parameters name the services that it needs, as in a constructor:
//
//     struct Languages {
//         void operator()(Gui& gui, shell::ITranslator& translator) const {
//             for (const std::string& language : translator.GetAllLanguages()) {
//                 if (gui.Button(language, 190)) {
//                     translator.SetLanguage(language);
//                 }
//             }
//         }
//     };
//
// Then add a line to the install function of its file: `AddPanel<Languages>(menu, "Languages", Hot)`. A panel that also
// handles events, or works while it is closed, is a class derived from ADebugPanel. Include this header in .cpp files
// only.

namespace debugging {

namespace detail {

template <class T, class... Services>
class PanelOf final : public core::Extends<ADebugPanel> {
public:
    explicit PanelOf(Services... services) : _services(services...) {}

    std::string Name() const override { return name; }
    EDebugPanelType Type() const override { return type; }
    void OnGui(Gui& gui) override {
        std::apply([&](auto&&... services) { _panel(gui, services...); }, _services);
    }

    std::string name;
    EDebugPanelType type = EDebugPanelType::Normal;

private:
    T _panel;
    std::tuple<Services...> _services;
};

template <class T, class Caller, class... Services>
PanelOf<T, Services...> ToPanel(void (Caller::*)(Gui&, Services...));
template <class T, class Caller, class... Services>
PanelOf<T, Services...> ToPanel(void (Caller::*)(Gui&, Services...) const);

} // namespace detail

/// Returns an item's name without its kind: "Storm" for "Weapon.Storm".
inline std::string ShortName(const inventory::ItemId& id) {
    const std::string text = id.ToText();
    return text.substr(text.find('.') + 1);
}

/// Shows an error in red, unless it is empty.
inline void LayOutError(Gui& gui, std::string_view error) {
    if (!error.empty()) {
        gui.Text(error, PanelWidth, platform::Style::Bad);
    }
}

/// Saves a tester's changes to a record in data/Configs. `change` makes the changes. The game reads them at the next
/// start. If it would refuse to start, saves nothing and returns the reason; otherwise returns an empty string.
template <class T, class F>
[[nodiscard]] std::string SaveRecord(F change, size_t lineDepth = SIZE_MAX) {
    const std::string folder = core::DataPath("Configs");
    core::ConsoleConfigReader records(folder); // the file may have changed since the start
    const auto stored = records.GetData<T>();
    T record = stored;
    change(record);
    const auto textOf = [&](const T& data) {
        return core::ConfigSerializeUtility::Serialize(data, T::ConfigName, core::FolderOf<T>());
    };
    records.Replace(T::ConfigName, core::FolderOf<T>(), textOf(record).Content);
    try {
        app::CheckData(records);
    } catch (const core::Error& error) {
        return core::Format("Not saved: {0}", error.what());
    }
    core::ConfigFileSaver(folder).ChangeConfig(textOf(stored), textOf(record), "tuned in a panel", lineDepth);
    return {};
}

template <class T>
void AddPanel(core::Container& container, const char* name, EDebugPanelType type = EDebugPanelType::Normal) {
    using Panel = decltype(detail::ToPanel<T>(&T::operator()));
    container.Bind<Panel>().OnConstructed([=](Panel& panel) {
        panel.name = name;
        panel.type = type;
    });
}

} // namespace debugging
