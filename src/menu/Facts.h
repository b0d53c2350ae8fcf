#pragma once

#include "menu/Widgets.h"
#include "platform/ui/Animators.h"

#include <vector>

namespace menu {

/// A fact about an item or a game mode: a name and a value. For items, `change` shows the difference from the equipped
/// one.
struct Fact {
    LocalisedText name;
    LocalisedText value;
    LocalisedText change; // difference from the equipped item; empty if there is none
    bool isBetter = true;
    std::optional<int32_t> count{}; // shown instead of `value`; counts up when it grows
};

/// A row of facts in boxes of equal width.
class FactRow final {
public:
    explicit FactRow(Stack& column);

    /// Shows facts. Set `isSame` if they describe the same item as before: counts that have grown are then animated.
    void Show(const std::vector<Fact>& facts, bool isSame = false);

private:
    struct Field {
        Text* name;
        Text* value;
        Text* change;
        platform::TextAnimator* number;
        platform::TextAnimator* flash;
        int32_t count = 0;
    };
    Field AddField() const;
    static void ShowCount(Field& field, int32_t count, bool isSame);

    Stack& _row;
    std::vector<Field> _fields;
};

} // namespace menu
