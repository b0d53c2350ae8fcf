#pragma once

#include <boost/describe.hpp>

#include <functional>
#include <string>
#include <utility>

namespace core {

/// A text that names one kind of thing in the designers' data. Each kind is a type of its own:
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
