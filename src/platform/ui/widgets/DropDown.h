#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/Text.h"

namespace platform {

/// Shows the chosen option, and a list of all options when it is pressed.
class DropDown : public Control {
public:
    core::Event<int> OnChanged; // index of the chosen option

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
    core::Lifetime _subscriptions;
};

} // namespace platform
