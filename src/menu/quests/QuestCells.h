#pragma once

#include "menu/Widgets.h"
#include "menu/modes/NewContent.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/quests/QuestGivers.h"
#include "platform/ui/widgets/PriceAndStats.h"

// Quests, as shown in windows and panels.

namespace menu {

/// The content of a quest's cell.
struct QuestContent {
    LocalisedText title;
    int32_t progress = 0;
    int32_t goal = 1;
    ItemImage reward;
    LocalisedText rewardName;
    int32_t rewardAmount = 0;

    bool IsCompleted() const { return progress >= goal; }
};

QuestContent ContentOf(const meta::QuestEntity& quest, const RewardInfoHelper& rewards);

/// A quest with its goal, progress and reward.
class QuestCellView final {
public:
    enum class Kind {
        Row,    // as wide as a window, with a button for claiming the reward or replacing the quest
        Card,   // upright, with a button for claiming the reward
        Compact // without buttons
    };

    QuestCellView(platform::Parent parent, Kind kind);

    void Show(const QuestContent& content);
    void Hide() { _area.Object().SetActive(false); }
    platform::SceneObject& Object() const { return _area.Object(); }
    /// Shows or hides the button for replacing the quest. Only the kind `Row` has one.
    void UpdateResetButton(bool isVisible, int32_t price, bool isAffordable);

private:
    struct Layout;
    static const Layout& LayoutOf(Kind kind);

    Kind _kind;
    Rectangle& _area;
    platform::Image& _reward;
    Text& _rewardAmount;
    Text& _title;
    platform::Image& _bar;
    Text& _progress;
    platform::Image& _mark; // visible when a completed quest has no claim button
    platform::PriceButton _replace;

public:
    Button& claim;
    Button& reset;
};

/// Returns pictures of the rewards for all rookie quests.
std::vector<ItemImage> GetRookieRewards(const meta::QuestsDatabase& table, const RewardInfoHelper& rewards);

/// Keeps cells up to date with the player's current quests: the rookie quests, or the daily quests once those are
/// completed.
class QuestCellsContainer final {
public:
    QuestCellsContainer(meta::QuestEntityController& quests, meta::QuestTurnInService& turnIn,
                        meta::DailyQuestResetService& resets, meta::IInventory& inventory,
                        const RewardInfoHelper& rewards, NewContentPopUpDisplayController& newContent)
        : _quests(quests),
          _turnIn(turnIn),
          _resets(resets),
          _inventory(inventory),
          _rewards(rewards),
          _newContent(newContent) {}

    /// Updates the cells until `subscribed` ends. Calls `onChange` now and after each update.
    void Subscribe(core::Lifetime& subscribed, std::vector<QuestCellView*> cells, std::function<void()> onChange = {});

    /// Returns the quests in the order of their cells.
    const meta::QuestEntities& Shown() const { return _shown; }
    /// Claims the reward for a cell's quest. Returns false if there is nothing to claim. If the reward is a weapon or a
    /// skin, it is then shown on top of the window that contains the cell.
    bool TurnIn(size_t cell);
    void Reset(size_t cell);

private:
    void UpdateCells();

    meta::QuestEntityController& _quests;
    meta::QuestTurnInService& _turnIn;
    meta::DailyQuestResetService& _resets;
    meta::IInventory& _inventory;
    const RewardInfoHelper& _rewards;
    NewContentPopUpDisplayController& _newContent;
    std::vector<QuestCellView*> _cells;
    std::function<void()> _onChange;
    meta::QuestEntities _shown;
};

} // namespace menu
