#pragma once

#include "core/collections/Dictionary.h"
#include "core/entities/EntitiesContext.h"
#include "core/ids/Ids.h"
#include "core/runtime/Event.h"
#include "core/signals/SignalBus.h"
#include "core/signals/SignalHandler.h"
#include "game/ids/PlayerTeam.h"

#include <boost/describe.hpp>

#include <vector>

// The points on the map that teams capture.

namespace match {

/// Component: a capture point. It belongs to the team that last held it alone for long enough.
struct CapturePoint {
    std::vector<core::EntityId> Players; // living players on the point
    float CaptureTimer = 0;              // seconds of progress
    game::EPlayerTeam CurrentTeam = game::EPlayerTeam::None;
    game::EPlayerTeam DominantTeam = game::EPlayerTeam::None; // the only team on the point
    bool CapturingState = false;
    game::EPlayerTeam TimerTeam = game::EPlayerTeam::None; // the team that made the progress
    char Name = ' ';                                       // a letter
};

inline bool IsContested(const CapturePoint& point) {
    return !point.Players.empty() && point.DominantTeam == game::EPlayerTeam::None;
}

enum class ECapturePointStateEvent { StartCapturing, CancelCapturing, Captured };
BOOST_DESCRIBE_ENUM(ECapturePointStateEvent, StartCapturing, CancelCapturing, Captured)

class ICaptureSignalBus : public core::Implements<core::ISignalBus> {};
class ICaptureBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

struct CapturePointStateChangedSignal {
    using Subscriber = ICaptureBusSubscriber;

    core::EntityId PointId;
    ECapturePointStateEvent Event = ECapturePointStateEvent::StartCapturing;
    game::EPlayerTeam Team = game::EPlayerTeam::None; // the capturing team; for a cancelled capture, the owner
};

class ICapturePointStateChangedListener {
public:
    virtual ~ICapturePointStateChangedListener() = default;
    virtual void OnCapturePointStateChanged(const CapturePointStateChangedSignal& signal) = 0;
};

class CaptureSignalBus final : public core::Extends<core::BaseSignalBus<ICaptureSignalBus, ICaptureBusSubscriber>> {
public:
    CaptureSignalBus() { DeclareSignal<CapturePointStateChangedSignal>(); }
};

using CapturePointStateChangedHandler =
    core::SignalHandler<CapturePointStateChangedSignal, &ICapturePointStateChangedListener::OnCapturePointStateChanged>;

class IPlayersOnPointController {
public:
    virtual ~IPlayersOnPointController() = default;
    virtual const core::Event<core::EntityId, CapturePoint&>& OnPlayersChanged() const = 0;
    /// Raised when all points of the match have been created.
    virtual const core::Event<>& OnPointsCreated() const = 0;
    /// Creates the points and starts tracking the players on them.
    virtual void Activate() = 0;
    /// Stops tracking players. The points keep their state.
    virtual void Deactivate() = 0;
};

/// Returns how many points each team owns. If any point has no owner, there is also an entry for None, with a count of
/// 0.
core::Dictionary<game::EPlayerTeam, int32_t> GetCapturedPointsCount(core::EntitiesContext& entities);

class IPointCapturingController {
public:
    virtual ~IPointCapturingController() = default;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    /// Gives the point to its dominant team.
    virtual void CapturePoint(core::EntityId pointId, match::CapturePoint& point) = 0;
};

} // namespace match
