#include "match/GameplaySignals.h"

#include <map>
#include <ranges>

namespace match {

GameStartSignalHandler::GameStartSignalHandler(IGameplayBusSubscriber& subscriber,
                                               const core::List<IGameStartListener>& listeners) {
    std::map<int32_t, IGameStartListener*> first;
    for (IGameStartListener& listener : listeners) {
        const auto* priority = dynamic_cast<IGameStartPriorityListener*>(&listener);
        if (!priority) {
            _listeners.push_back(&listener);
        } else if (!first.emplace(priority->GameStartListenerPriority(), &listener).second) {
            throw core::DuplicateKeyError(
                core::Format("Two want to hear of the start at priority {0}.", priority->GameStartListenerPriority()));
        }
    }
    const auto inOrder = first | std::views::values;
    _listeners.insert(_listeners.begin(), inOrder.begin(), inOrder.end());
    subscriber.Subscribe<GameStartSignal>(_subscription, [this](const GameStartSignal& signal) {
        for (IGameStartListener* listener : _listeners) {
            listener->OnGameStart(signal);
        }
    });
}

} // namespace match
