#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

namespace core {

/// Measures how long each updatable object takes. Nothing is measured unless this class is bound.
class UpdateTimes {
public:
    struct Row {
        std::string name; // e.g. "players.DamageSystem"
        int64_t calls = 0;
        double seconds = 0; // sum of all calls
        double longest = 0; // in seconds
    };

    /// Measures a call. An object that is updated in several passes per frame gets a row for each, because its
    /// interfaces have different addresses.
    template <class T, class Call>
    void Measure(T& updatable, Call call) {
        const std::type_info& type = typeid(updatable);
        const auto start = std::chrono::steady_clock::now();
        call(updatable);
        Add(&updatable, type, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }

    /// Returns the rows, starting with the object that took the most time in total.
    std::vector<Row> Rows() const;
    /// Formats the times as a table.
    std::vector<std::string> ToLines() const;

private:
    void Add(const void* updatable, const std::type_info& type, double seconds);

    std::unordered_map<const void*, Row> _rows;
};

} // namespace core
