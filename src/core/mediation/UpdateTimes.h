#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

namespace core {

/// How long everything takes that a mediator updates. Only where it is bound is anything measured.
class UpdateTimes {
public:
    struct Row {
        std::string name; // "players.DamageSystem"
        int64_t calls = 0;
        double seconds = 0; // of all calls
        double longest = 0; // in seconds
    };

    /// An object that is updated in several passes of a frame has a row for each.
    template <class T, class Call>
    void Measure(T& updatable, Call call) {
        const std::type_info& type = typeid(updatable);
        const auto start = std::chrono::steady_clock::now();
        call(updatable);
        Add(&updatable, type, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }

    /// What takes the most comes first.
    std::vector<Row> Rows() const;
    /// Writes the times as a table with a line for each.
    std::vector<std::string> ToLines() const;

private:
    void Add(const void* updatable, const std::type_info& type, double seconds);

    std::unordered_map<const void*, Row> _rows;
};

} // namespace core
