#pragma once

#include "platform/ui/Build.h"

namespace platform {

/// A row of tabs. Their pages share the same place.
class Tabs final : public Component {
public:
    struct Tab {
        Toggle& toggle;
        Image& badge; // hidden until its object is activated
    };

    core::Event<int> OnChanged; // index of the chosen tab

    /// Adds a tab. Its page is only visible while the tab is chosen. The first tab is chosen at the start.
    Tab Add(const LocalisedText& caption, SceneObject* page = nullptr);
    Toggle& operator[](size_t tab) const { return *_toggles.at(tab); }
    size_t Size() const { return _toggles.size(); }
    int Selected() const { return _selected; }
    void Select(int tab) { _toggles.at(static_cast<size_t>(tab))->SetOn(true); }

private:
    void PlaceBadges();

    std::vector<Toggle*> _toggles;
    int _selected = -1;
    core::Lifetime _subscriptions;
};

Tabs& AddTabs(Parent parent, const Placement& placement);

} // namespace platform
