#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "inventory/ItemTables.h"

namespace battle {

/// The markings on the glass of a scope.
struct SniperScopeData {
    static constexpr double MinValue = 0;

    inventory::AttachmentId AttachmentId;
    int32_t Marks = 0;       // marks on each line, as an aid for close or moving targets
    Color Dot{0, 0, 0, 0};   // in the centre
    float ThickFrom = 0.55f; // where the lines become thick: 0 is the centre, 1 the edge
};
BOOST_DESCRIBE_STRUCT(SniperScopeData, (), (AttachmentId, Marks, Dot, ThickFrom))

/// The record "SniperScopes". Scopes without an entry have plain lines.
struct SniperScopeDatabaseAsset {
    static constexpr const char* ConfigName = "SniperScopes";

    std::vector<SniperScopeData> Data{
        {.AttachmentId = inventory::AttachmentId("Liberator.Optic.Default"), .Marks = 4, .Dot = HudStyle::Red}};
};
BOOST_DESCRIBE_STRUCT(SniperScopeDatabaseAsset, (), (Data))

/// The glass of a scope, and the darkness around it.
class SniperScopeView {
public:
    SniperScopeView(platform::Parent parent, const SniperScopeData& data);

    void SetVisible(bool isVisible) const { _glass.Object().SetActive(isVisible); }

    const SniperScopeData data;

private:
    Rectangle& _glass;
};

class SniperScopePanelView final : public shell::APanelView {
public:
    explicit SniperScopePanelView(Rectangle& panel) : APanelView(panel) {
        _scopes.emplace_back(panel, SniperScopeData());
    }

    void Add(const SniperScopeDatabaseAsset& scopes);
    /// Shows the markings of an attachment, or plain ones if it has none.
    void Show(const inventory::AttachmentId& scope);

private:
    std::vector<SniperScopeView> _scopes; // the first has plain markings, for attachments without their own
};

/// Shows the scope of the held rifle while the panel is active.
class SniperScopePanelPresenter final
    : public core::Extends<AHudPanelPresenter<SniperScopePanelView, EPanelType::SniperPanel>> {
public:
    SniperScopePanelPresenter(shell::CanvasProvider& canvas, const core::EntitiesContext& entities,
                              const inventory::IAttachmentItemDatabase& attachments,
                              const ILocalPlayerProvider& localPlayer, const SniperScopeDatabaseAsset& scopes)
        : Extends(canvas), _entities(entities), _attachments(attachments), _localPlayer(localPlayer) {
        view->Add(scopes);
    }

    void Subscribe() override;

private:
    const core::EntitiesContext& _entities;
    const inventory::IAttachmentItemDatabase& _attachments;
    const ILocalPlayerProvider& _localPlayer;
};

} // namespace battle
