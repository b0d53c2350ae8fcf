#pragma once

#include "platform/ui/Rectangle.h"

namespace platform {

/// Marks a control that shares a row with its caption. When players move the selection up or down, the control counts
/// as being as wide as the whole row.
class FormRow final : public Component {
public:
    explicit FormRow(const Rectangle& around) : row(around) {}

    const Rectangle& row;
};

} // namespace platform
