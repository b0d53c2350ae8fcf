#pragma once

#include "battle/hud/Looks.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "inventory/ItemTables.h"

namespace battle {

/// What is drawn on the glass of a scope.
struct SniperScopeData {
    static constexpr double LeastValue = 0;

    inventory::AttachmentId AttachmentId;
    int32_t Marks = 0;       // on each line, for what is near or moves
    Color Dot{0, 0, 0, 0};   // in the middle
    float ThickFrom = 0.55f; // part of the way to the edge at which the lines grow thick
};
BOOST_DESCRIBE_STRUCT(SniperScopeData, (), (AttachmentId, Marks, Dot, ThickFrom))

/// The record "SniperScopes". A scope that isn't there has plain lines.
struct SniperScopeDatabaseAsset {
    static constexpr const char* ConfigName = "SniperScopes";

    std::vector<SniperScopeData> Data{
        {.AttachmentId = inventory::AttachmentId("Liberator.Optic.Default"), .Marks = 4, .Dot = Looks::Red}};
};
BOOST_DESCRIBE_STRUCT(SniperScopeDatabaseAsset, (), (Data))

/// The glass, and the dark around it.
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
    /// The overlay of that attachment, or a plain one.
    void Show(const inventory::AttachmentId& scope);

private:
    std::vector<SniperScopeView> _scopes; // the first is the plain one
};

/// Looks through the scope of the rifle in hand for as long as the panel is there.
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
