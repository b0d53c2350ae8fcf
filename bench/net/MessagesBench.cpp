/*
 * Times writing and reading one world state, through the game's serializer and, if its header is
 * found, through msgpack. The state, and the bytes for reading, are prepared outside the measured
 * loops. General visits the fields of the game's records by recursion and chooses a branch for
 * each type at compile time. Its reading benchmark takes bytes from the game's own Writer and not
 * from General::Pack, so it relies on that writer producing data that msgpack can unpack.
 */
#include "net/protocol/AllMessages.h"
#include "net/protocol/HalfHelper.h"
#include "net/protocol/ProtoSerializer.h"
#include "net/protocol/RecordCodec.h"

#include <benchmark/benchmark.h>

// The package libmsgpack-cxx-dev requires a different version of Boost than the game, so its headers may be missing.
#if __has_include(<msgpack.hpp>)
#define MSGPACK_NO_BOOST
#include <msgpack.hpp>
#endif

namespace net {

namespace {

/// Returns the state of ten running players, the message that a server sends most often.
WorldStateDtoS2C TenPlayers() {
    const auto vector = [](float x, float y, float z) {
        return Vector3Dto{HalfHelper::SingleToUshort(x), HalfHelper::SingleToUshort(y), HalfHelper::SingleToUshort(z)};
    };
    WorldStateDtoS2C state{.TimeStamp = 123456};
    auto& players = state.PlayersState.emplace();
    for (int32_t i = 1; i <= 10; ++i) {
        const auto place = static_cast<float>(i);
        // The key holds the player's number both in its top byte and in its low bits: for i = 3 it
        // is 3 * 16,777,216 + 3 = 50,331,651. With at most 10 in the top byte, it stays positive.
        players.Add(i << 24 | i, std::make_shared<PlayerStateDto>(PlayerStateDto{
                                     .Transform = PlayerTransformDto{vector(place, 1.5f, -place), 33 * place},
                                     .Body = BodyDto{.Aim = RayDto{vector(place, 3, -place), vector(0.6f, 0.1f, 0.8f)},
                                                     .Look = Vector2Dto{33 * place, 2},
                                                     .LookAt = vector(place * 3, 1, 20)},
                                     .PlayerRigidbody = PlayerRigidbodyDto{vector(3.5f, 0, 1.5f), 0.05f},
                                     .ClientTimeStamp = 123000 + i}));
    }
    return state;
}

void WriteTenPlayers(benchmark::State& state) {
    const WorldStateDtoS2C world = TenPlayers();
    ProtoSerializer serializer;
    size_t size = 0;
    for (auto _ : state) {
        const auto bytes = serializer.Serialize(world);
        size = bytes.size();
        benchmark::DoNotOptimize(bytes.data());
    }
    state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(WriteTenPlayers);

void ReadTenPlayers(benchmark::State& state) {
    ProtoSerializer serializer;
    const auto bytes = serializer.Serialize(TenPlayers());
    for (auto _ : state) {
        benchmark::DoNotOptimize(ProtoSerializer::Deserialize(bytes));
    }
}
BENCHMARK(ReadTenPlayers);

#ifdef MSGPACK_NO_BOOST

/// Packs and unpacks the same records with a general-purpose library.
struct General {
    // Packs a value by its kind: a record as an array, a container as a map, an optional or a
    // pointer as its content or nil, and anything else directly. The record test comes first, so a
    // record is split into its fields whatever else it offers.
    template <class T>
    static void Pack(msgpack::packer<msgpack::sbuffer>& packer, const T& value) {
        if constexpr (Record<T>) {
            std::apply(
                [&](const auto&... fields) {
                    // The array carries the number of fields but no names, so a reader has to take
                    // them in the same order.
                    packer.pack_array(sizeof...(fields));
                    (Pack(packer, fields), ...);
                },
                Fields(value));
        } else if constexpr (requires { value.Count(); }) {
            packer.pack_map(static_cast<uint32_t>(value.Count()));
            for (const auto& [key, element] : value) {
                Pack(packer, key);
                Pack(packer, element);
            }
        } else if constexpr (requires { *value; }) {
            // Both branches of the conditional need the same type. Pack returns nothing, so the
            // packer that pack_nil returns is cast to void.
            value ? Pack(packer, *value) : static_cast<void>(packer.pack_nil());
        } else {
            packer.pack(value);
        }
    }

    // Reverses Pack, led by the type of the target and not by the data. Optionals and shared
    // pointers need separate branches here, because one creates its content with emplace and the
    // other with make_shared. Nil leaves either of them unchanged.
    template <class T>
    static void Convert(const msgpack::object& object, T& value) {
        if constexpr (Record<T>) {
            const msgpack::object* next = object.via.array.ptr;
            // The comma fold runs from left to right, so each field takes the next array element
            // in order.
            std::apply([&](auto&... fields) { (Convert(*next++, fields), ...); }, Fields(value));
        } else if constexpr (requires { value.Count(); }) {
            for (const msgpack::object_kv& pair : object.via.map) {
                // The iterator's element type loses its const and reference, which gives a value
                // that can be filled and then moved into the map.
                std::remove_cvref_t<decltype(value.begin()->second)> element{};
                Convert(pair.val, element);
                value.Add(pair.key.as<int32_t>(), std::move(element));
            }
        } else if constexpr (requires { value.emplace(); }) {
            if (!object.is_nil()) {
                Convert(object, value.emplace());
            }
        } else if constexpr (requires { value.use_count(); }) {
            if (!object.is_nil()) {
                value = std::make_shared<typename T::element_type>();
                Convert(object, *value);
            }
        } else {
            object.convert(value);
        }
    }
};

void WriteTenPlayersGenerally(benchmark::State& state) {
    const WorldStateDtoS2C world = TenPlayers();
    msgpack::sbuffer buffer;
    for (auto _ : state) {
        // Clearing drops the last message but keeps the memory, so that later iterations need not
        // grow the buffer. It also makes the final size that of a single message.
        buffer.clear();
        msgpack::packer packer(buffer);
        General::Pack(packer, world);
        benchmark::DoNotOptimize(buffer.data());
    }
    state.counters["bytes"] = static_cast<double>(buffer.size());
}
BENCHMARK(WriteTenPlayersGenerally);

void ReadTenPlayersGenerally(benchmark::State& state) {
    Writer writer;
    Write(writer, TenPlayers());
    const auto bytes = writer.Bytes();
    for (auto _ : state) {
        // The handle owns the unpacked objects, so it has to live until Convert is done.
        const auto handle = msgpack::unpack(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        WorldStateDtoS2C world;
        General::Convert(handle.get(), world);
        benchmark::DoNotOptimize(world);
    }
}
BENCHMARK(ReadTenPlayersGenerally);

#endif

} // namespace

} // namespace net
