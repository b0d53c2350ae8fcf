#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"
#include "platform/ui/Dragging.h"

namespace menu {

/// What is seen behind the menu: a soldier in the evening sun, who can be turned, and two more on guard.
class Showroom final : public core::Implements<platform::IDragTarget, core::IDisposable> {
public:
    explicit Showroom(platform::Host& host);

    void BeginDrag() override { _turner->BeginDrag(); }
    void DragRotation(float start, float current) override { _turner->DragRotation(start, current); }
    void EndDrag(float start, float current) override { _turner->EndDrag(start, current); }
    void Dispose() override;

private:
    platform::Handle<platform::SceneObject> _room;
    platform::DragTargetBehaviour* _turner = nullptr; // in the room
};

} // namespace menu
