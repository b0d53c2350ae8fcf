#include "net/sync/LoopbackLink.h"

#include "net/protocol/ProtoSerializer.h"
#include "net/sync/WorldStateApplicator.h"

namespace net {

using ProtocolExtensions::ToClient;
using ProtocolExtensions::ToDto;

template <class T>
static T Sent(const T& record) {
    static ProtoSerializer serializer;
    const std::span<const uint8_t> bytes = serializer.Serialize(record);
    const auto message = ProtoSerializer::Deserialize(bytes);
    return *message.value().As<T>();
}

static WorldState Sent(const WorldState& state) {
    return ToClient(Sent(*ToDto(state)));
}

static bool AreAllPlayersReady(core::Container& match) {
    auto& entities = match.Get<core::EntitiesContext>();
    size_t count = 0;
    for (const players::Player& player : entities.Values<players::Player>()) {
        count += player.Enabled;
    }
    return count == match.Get<players::IPlayersInfoDatabase>().Values().size();
}

LoopbackLink::LoopbackLink(core::Container& original, core::Container& copy) : _original(original), _copy(copy) {
    original.Get<RemoteEventsSender>().OnRecord.Subscribe(_end, [this](const EntityRecord& record) {
        std::visit([this](const auto& one) { _records.emplace_back(Sent(one)); }, record);
    });
}

void LoopbackLink::Replicate() {
    if (!_hasBegun && !AreAllPlayersReady(_original)) {
        return;
    }
    auto& states = _copy.Get<IWorldStateApplicator>();
    auto& writer = _original.Get<IWorldStateWriter>();
    if (!std::exchange(_hasBegun, true)) {
        _records = {Sent(TickRecordDtoS2C{0, MatchStatusWriter().Changes(_original.Get<match::MatchStatus>())})};
        states.ApplyFirstState(Sent(writer.WriteFullState()));
    }
    for (const EntityRecord& record : std::exchange(_records, {})) {
        _copy.Get<RemoteEventsApplicator>().Apply(record);
    }
    states.ApplyState(Sent(writer.WriteState()));
}

} // namespace net
