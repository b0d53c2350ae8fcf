#pragma once

#include <cmath>
#include <vector>

/// A player running back and forth, more than 32 metres from the origin: half-precision floats have steps of 3 cm
/// there.
class Sprinter {
public:
    static constexpr double Turn = 3; // seconds between turns
    static constexpr float Speed = 7.8f;

    /// Whether the speed is almost constant, and stays so for another 0.2 seconds. After a turn, it takes about a
    /// second to become steady.
    static bool IsSteady(double time) { return std::fmod(time, Turn) > 1.1 && std::fmod(time, Turn) < Turn - 0.2; }

    float At(double time) {
        while (_positions.size() <= static_cast<size_t>(time / Step)) {
            const float wanted = std::fmod(_time, 2 * Turn) < Turn ? Speed : -Speed;
            _speed += (wanted - _speed) * Step / 0.19f;
            _positions.push_back((_positions.empty() ? 33 : _positions.back()) + _speed * Step);
            _time += Step;
        }
        return _positions.at(static_cast<size_t>(time / Step));
    }

private:
    static constexpr float Step = 0.001f;
    std::vector<float> _positions;
    float _speed = 0;
    double _time = 0;
};
