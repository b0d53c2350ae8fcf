#include "core/mediation/DynamicEvents.h"

#include "core/Errors.h"

#include <algorithm>

namespace core {

template <class T>
void EngineEventDynamicMediator::Listeners<T>::Add(T& listener) {
    if (std::find(_items.begin(), _items.end(), &listener) != _items.end()) {
        throw InvalidOperationError("Warning: The listener has already been added to the list!");
    }
    _items.push_back(&listener);
}

template <class T>
void EngineEventDynamicMediator::Listeners<T>::Remove(T& listener) {
    const auto item = std::find(_items.begin(), _items.end(), &listener);
    if (item == _items.end()) {
        throw InvalidOperationError("Warning: The listener is not in the list!");
    }
    *item = nullptr;
    Compact();
}

template <class T>
void EngineEventDynamicMediator::Listeners<T>::Clear() {
    std::fill(_items.begin(), _items.end(), nullptr);
    Compact();
}

template <class T>
template <class Call>
void EngineEventDynamicMediator::Listeners<T>::CallAll(Call call) {
    struct Pass {
        explicit Pass(Listeners& listeners) : listeners(listeners) { ++listeners._passes; }
        ~Pass() {
            --listeners._passes;
            listeners.Compact();
        }
        Listeners& listeners;
    };
    const Pass pass(*this);
    for (size_t i = 0; i < _items.size(); ++i) {
        T* listener = _items[i];
        if (listener && !call(*listener)) {
            _items[i] = nullptr;
        }
    }
}

template <class T>
void EngineEventDynamicMediator::Listeners<T>::Compact() {
    if (_passes == 0) {
        _items.erase(std::remove(_items.begin(), _items.end(), nullptr), _items.end());
    }
}

void EngineEventDynamicMediator::Add(IDynamicUpdatable& listener) {
    _updatables.Add(listener);
}

void EngineEventDynamicMediator::Add(IDynamicApplicationPauseListener& listener) {
    _applicationPauses.Add(listener);
}

void EngineEventDynamicMediator::Add(IDynamicApplicationQuitListener& listener) {
    _applicationQuits.Add(listener);
}

void EngineEventDynamicMediator::Remove(IDynamicUpdatable& listener) {
    _updatables.Remove(listener);
}

void EngineEventDynamicMediator::Remove(IDynamicApplicationPauseListener& listener) {
    _applicationPauses.Remove(listener);
}

void EngineEventDynamicMediator::Remove(IDynamicApplicationQuitListener& listener) {
    _applicationQuits.Remove(listener);
}

void EngineEventDynamicMediator::Update(float deltaTime) {
    _updatables.CallAll([&](IDynamicUpdatable& listener) { return listener.Update(deltaTime); });
}

void EngineEventDynamicMediator::OnApplicationPause(bool isPaused, float) {
    _applicationPauses.CallAll(
        [&](IDynamicApplicationPauseListener& listener) { return listener.OnApplicationPause(isPaused); });
}

void EngineEventDynamicMediator::OnApplicationQuit() {
    _applicationQuits.CallAll([](IDynamicApplicationQuitListener& listener) { return listener.OnApplicationQuit(); });
}

void EngineEventDynamicMediator::Dispose() {
    _updatables.Clear();
    _applicationPauses.Clear();
    _applicationQuits.Clear();
}

} // namespace core
