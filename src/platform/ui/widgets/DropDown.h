#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/Text.h"

namespace platform {

/// Shows one of several texts, and all of them when it is pressed.
class DropDown : public Control {
public:
    core::Event<int> OnChanged; // the chosen one's place

    explicit DropDown(std::vector<core::LocalisedText> options) : _options(std::move(options)) {}

    void OnStarted() override { Select(_selected); }
    void OnDisabled() override;

    const std::vector<core::LocalisedText>& Options() const { return _options; }
    void SetOptions(std::vector<core::LocalisedText> options);
    int Selected() const { return _selected; }
    void Select(int option);

    bool IsOpen() const { return static_cast<bool>(_list); }
    void Close();

    Handle<Text> shown;

protected:
    void OnClicked() override;

private:
    std::vector<core::LocalisedText> _options;
    int _selected = 0;
    Handle<SceneObject> _list;
    core::Lifetime _listening;
};

} // namespace platform
