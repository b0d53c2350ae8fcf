/*
 * Turns each analytics event into one line of text, such as "battle map=Depot won=True", so that
 * tests can compare whole reports as strings, with the parameters in the order in which they are
 * stored.
 */
#pragma once

#include "core/container/Implements.h"
#include "reports/Analytics.h"

#include <string>
#include <utility>
#include <vector>

/// Records the analytics events that the game reports.
class ReportCapture final : public core::Implements<reports::IAnalyticsProvider> {
public:
    void SendEvent(const std::string& eventName, const reports::AnalyticsParameters& parameters) override {
        std::string text = eventName;
        for (const auto& [name, value] : parameters) {
            text += " " + name + "=";
            std::visit(
                [&](const auto& data) {
                    // Values that carry ready text, such as JSON, are copied unchanged; the others
                    // are formatted.
                    if constexpr (requires { data.text; }) {
                        text += data.text;
                    } else {
                        text += core::ToText(data);
                    }
                },
                value.data);
        }
        _texts.push_back(text);
    }

    /// Returns the events reported since the last call.
    std::vector<std::string> Take() { return std::exchange(_texts, {}); }

private:
    std::vector<std::string> _texts;
};
