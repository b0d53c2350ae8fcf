#pragma once

#include "core/logging/Logger.h"
#include "core/tables/DatabaseIndexer.h"

#include <cstdint>
#include <vector>

namespace core {

/// Converts a table's ids to the numbers used in network messages, and back. Throws if an id or number is unknown; code
/// that reads records from another device then skips the record.
template <class T>
class IDatabaseIdConverter {
public:
    virtual ~IDatabaseIdConverter() = default;
    /// Skips null ids and logs a warning.
    virtual std::vector<uint16_t> ToNumbersArray(const std::vector<T>& ids) const = 0;
    virtual std::vector<T> ToIdsArray(const std::vector<uint16_t>& numbers) const = 0;
    virtual T ToId(uint16_t number) const = 0;
    virtual uint16_t ToNumber(const T& id) const = 0;
};

/// Modules define an alias next to their table:
///     using ItemIdConverter = core::ADatabaseIdConverter<IItemsDatabase, ItemId>;
template <class TDatabase, class TId>
class ADatabaseIdConverter final : public Implements<IDatabaseIdConverter<TId>> {
public:
    explicit ADatabaseIdConverter(TDatabase& database) : _database(database) {}

    std::vector<uint16_t> ToNumbersArray(const std::vector<TId>& ids) const override {
        std::vector<uint16_t> numbers;
        numbers.reserve(ids.size());
        for (const TId& id : ids) {
            if (id.IsNull()) {
                Logger::LogWarning("Null id was passed to Dto! Id = {0}", id);
            } else {
                numbers.push_back(ToNumber(id));
            }
        }
        return numbers;
    }

    std::vector<TId> ToIdsArray(const std::vector<uint16_t>& numbers) const override {
        std::vector<TId> ids;
        ids.reserve(numbers.size());
        for (const uint16_t number : numbers) {
            ids.push_back(ToId(number));
        }
        return ids;
    }

    TId ToId(uint16_t number) const override { return _database.GetByIndex(number); }
    uint16_t ToNumber(const TId& id) const override { return static_cast<uint16_t>(_database.GetIndex(id)); }

private:
    TDatabase& _database;
};

} // namespace core
