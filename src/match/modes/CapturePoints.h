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

// The points of the map that teams fight for.

namespace match {

/// Component: belongs to the team that last held it alone for long enough.
struct CapturePoint {
    std::vector<core::EntityId> Players; // the living who are there
    float CaptureTimer = 0;              // seconds of progress
    game::EPlayerTeam CurrentTeam = game::EPlayerTeam::None;
    game::EPlayerTeam DominantTeam = game::EPlayerTeam::None; // the only one that is there
    bool CapturingState = false;
    game::EPlayerTeam TimerTeam = game::EPlayerTeam::None; // whose progress it is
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
    game::EPlayerTeam Team = game::EPlayerTeam::None; // who captures; of a cancelled capture, the owner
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
    /// Raised once all points of the match are there.
    virtual const core::Event<>& OnPointsCreated() const = 0;
    /// Makes the points.
    virtual void Activate() = 0;
    /// The points stay as they are.
    virtual void Deactivate() = 0;
};

/// How many points each team owns. Also knows None, with 0, while a point has no owner.
core::Dictionary<game::EPlayerTeam, int32_t> GetCapturedPointsCount(core::EntitiesContext& entities);

class IPointCapturingController {
public:
    virtual ~IPointCapturingController() = default;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    /// Gives the point to the team that is there.
    virtual void CapturePoint(core::EntityId pointId, match::CapturePoint& point) = 0;
};

} // namespace match
