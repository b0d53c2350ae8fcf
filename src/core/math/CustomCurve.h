#pragma once

#include <boost/describe.hpp>

#include <cstddef>
#include <utility>
#include <vector>

namespace core {

/// A smooth curve through keys with tangents. An infinite tangent keeps the earlier key's value until the next key.
class CustomCurve {
public:
    struct KeyFrame {
        float Time = 0;
        float Value = 0;
        float InTangent = 0;
        float OutTangent = 0;

        bool operator==(const KeyFrame&) const = default;
    };

    /// How the curve continues before the first key and after the last.
    enum class WrapMode { Default = 0, Clamp = 1, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };
    BOOST_DESCRIBE_NESTED_ENUM(WrapMode, Default, Clamp, Once, Loop, PingPong, ClampForever)

    /// Creates a curve that is always zero.
    CustomCurve() : CustomCurve({KeyFrame{}}) {}
    /// The keys must be sorted by time. Throws if there are none.
    explicit CustomCurve(std::vector<KeyFrame> keyFrames, WrapMode preWrapMode = WrapMode::Clamp,
                         WrapMode postWrapMode = WrapMode::Clamp);
    static CustomCurve EaseInOut(float timeStart, float valueStart, float timeEnd, float valueEnd);

    /// Creates a curve of straight lines between keys, given as pairs of time and value.
    static CustomCurve Lines(const std::vector<std::pair<float, float>>& keys);

    float Evaluate(float time) const;

    size_t Count() const { return _buffer.size(); }
    float StartTime() const { return _startTime; }
    float EndTime() const { return _endTime; }
    float Duration() const { return _endTime - _startTime; }
    WrapMode PreWrapMode() const { return _preWrapMode; }
    WrapMode PostWrapMode() const { return _postWrapMode; }
    const std::vector<KeyFrame>& KeyFrames() const { return _buffer; }
    const KeyFrame& operator[](size_t index) const { return _buffer.at(index); }
    bool operator==(const CustomCurve&) const = default;

private:
    float WrapTime(float time, WrapMode mode) const;

    float _startTime = 0;
    float _endTime = 0;
    WrapMode _preWrapMode;
    WrapMode _postWrapMode;
    std::vector<KeyFrame> _buffer;
};
BOOST_DESCRIBE_STRUCT(CustomCurve::KeyFrame, (), (Time, Value, InTangent, OutTangent))

} // namespace core
