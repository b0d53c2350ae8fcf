/*
 * Puts the start listeners in calling order once, on construction, and then calls them in that
 * order for each GameStartSignal. The handler keeps plain pointers, so the listeners must outlive
 * it or its disposal.
 */
#include "match/GameplaySignals.h"

#include <map>

namespace match {

GameStartSignalHandler::GameStartSignalHandler(IGameplayBusSubscriber& subscriber,
                                               const core::List<IGameStartListener>& listeners) {
    // The map sorts by priority: listeners with 5 and -1 are called as -1, 5, followed by those
    // without a priority in their original order.
    std::map<int32_t, IGameStartListener*> urgent;
    std::vector<IGameStartListener*> others;
    for (IGameStartListener& listener : listeners) {
        // The two interfaces are unrelated, so only a dynamic cast can tell whether the same
        // object implements both.
        const auto* priority = dynamic_cast<IGameStartPriorityListener*>(&listener);
        if (!priority) {
            others.push_back(&listener);
        } else if (!urgent.emplace(priority->GameStartListenerPriority(), &listener).second) {
            throw core::DuplicateKeyError(
                core::Format("Two listeners for the start of the match have the priority {0}.",
                             priority->GameStartListenerPriority()));
        }
    }
    for (const auto& [priority, listener] : urgent) {
        _listeners.push_back(listener);
    }
    _listeners.insert(_listeners.end(), others.begin(), others.end());
    subscriber.Subscribe<GameStartSignal>(_subscription, [this](const GameStartSignal& signal) {
        // By index, because a listener may end the match and clear the list.
        for (size_t i = 0; i < _listeners.size(); ++i) {
            _listeners[i]->OnGameStart(signal);
        }
    });
}

} // namespace match
