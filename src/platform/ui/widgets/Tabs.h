#pragma once

#include "platform/ui/Build.h"

namespace platform {

/// Several pages in one place, each behind its tab.
class Tabs final : public Component {
public:
    struct Tab {
        Toggle& toggle;
        Image& badge; // dark until it is made active
    };

    core::Event<int> OnChanged; // the chosen one's place

    /// A page is seen while its tab is chosen. The first tab is, until another one is.
    Tab Add(const LocalisedText& caption, SceneObject* page = nullptr);
    Toggle& operator[](size_t tab) const { return *_toggles.at(tab); }
    size_t Size() const { return _toggles.size(); }
    int Selected() const { return _selected; }
    void Select(int tab) { _toggles.at(static_cast<size_t>(tab))->SetOn(true); }

private:
    void PlaceBadges();

    std::vector<Toggle*> _toggles;
    int _selected = -1;
    core::Lifetime _listening;
};

Tabs& AddTabs(Parent parent, const Placement& place);

} // namespace platform
