#pragma once

#include "net/protocol/AllMessages.h"

#include <random>

namespace net {

/// Fills a value of any type with random contents, including missing values.
class Filler {
public:
    explicit Filler(uint32_t seed) : _random(seed) {}

    template <class T>
    void Fill(T& value) {
        if constexpr (Record<T>) {
            std::apply([&](auto&... fields) { (Fill(fields), ...); }, Fields(value));
        } else if constexpr (std::is_same_v<T, bool>) {
            value = Below(2) == 1;
        } else if constexpr (std::is_floating_point_v<T>) {
            value = static_cast<T>(Number()) / 8;
        } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            value = static_cast<T>(Number());
        } else {
            Fill(value, Below(4));
        }
    }

private:
    int32_t Below(int32_t end) { return static_cast<int32_t>(_random() % static_cast<uint32_t>(end)); }
    /// Returns a random number. Small numbers are as likely as large ones.
    int32_t Number() { return static_cast<int32_t>(_random()) >> Below(32); }

    template <class T>
    void Fill(std::optional<T>& value, int32_t dice) {
        value.reset();
        if (dice > 0) {
            Fill(value.emplace());
        }
    }
    template <class T>
    void Fill(std::shared_ptr<T>& value, int32_t dice) {
        value = dice > 0 ? std::make_shared<T>() : nullptr;
        if (value) {
            Fill(*value);
        }
    }
    void Fill(std::string& text, int32_t) {
        text.assign(static_cast<size_t>(Below(300) >> Below(8)), 'a');
        text += Below(2) ? "\u00E9" : "";
    }
    template <class T>
    void Fill(std::vector<T>& list, int32_t) {
        list.resize(static_cast<size_t>(Below(20) >> Below(4)));
        for (T& element : list) {
            Fill(element);
        }
    }
    template <class K, class V>
    void Fill(Table<K, V>& map, int32_t) {
        map.Clear();
        for (int32_t left = Below(20) >> Below(4); left > 0; --left) {
            K key{};
            Fill(key);
            Fill(map.GetOrAdd(key));
        }
    }

    std::mt19937 _random;
};

} // namespace net
