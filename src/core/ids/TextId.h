#pragma once

#include <boost/describe.hpp>

#include <functional>
#include <string>
#include <utility>

namespace core {

/// The text id of something in the designers' data. Each kind of thing has its own type:
///     using SkinId = core::TextId<struct SkinIdTag>;
template <class Tag>
class TextId {
public:
    TextId() = default;
    explicit TextId(std::string text) : _value(std::move(text)) {}

    bool IsNull() const { return _value.empty(); }
    const std::string& ToText() const { return _value; }
    bool operator==(const TextId&) const = default;

private:
    std::string _value;

    BOOST_DESCRIBE_CLASS(TextId, (), (), (), (_value))
};

} // namespace core

template <class Tag>
struct std::hash<core::TextId<Tag>> {
    size_t operator()(const core::TextId<Tag>& id) const noexcept { return std::hash<std::string>()(id.ToText()); }
};
