#pragma once

#include "core/config/ConfigFileSaver.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/container/Container.h"
#include "debugging/DebugTools.h"
#include "inventory/ItemIds.h"

#include <tuple>

// How most panels are written. A panel is a plain struct: what a tester has typed and chosen there, and a call that
// lays it out, whose other parameters name, as a constructor would, the services that it needs:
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
// and a line in its file's installer: `AddPanel<Languages>(menu, "Languages", Hot)`. What also listens, or works while
// it is closed, is a class over ADebugPanel. Include this in .cpp files only.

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

/// The item's name without its kind: "Storm" of "Weapon.Storm".
inline std::string ShortName(const inventory::ItemId& id) {
    const std::string text = id.ToText();
    return text.substr(text.find('.') + 1);
}

/// Keeps what a tester has tuned: `change` brings it into the record in data/Configs, from which the next start reads
/// it.
template <class T, class F>
void SaveRecord(F change, size_t lineDepth = SIZE_MAX) {
    const std::string folder = core::DataPath("Configs");
    const auto stored = core::ConsoleConfigReader(folder).GetData<T>(); // the record as it is by now
    T record = stored;
    change(record);
    const auto textOf = [&](const T& data) {
        return core::ConfigSerializeUtility::Serialize(data, T::ConfigName, core::FolderOf<T>());
    };
    core::ConfigFileSaver(folder).ChangeConfig(textOf(stored), textOf(record), "tuned in a panel", lineDepth);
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
