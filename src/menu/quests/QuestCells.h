#pragma once

#include "menu/Widgets.h"
#include "menu/modes/NewContent.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/quests/QuestGivers.h"
#include "platform/ui/widgets/PriceAndStats.h"

// What windows and panels show of quests.

namespace menu {

/// What a cell says of a quest.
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

/// One quest: what to do, how far one is, and what one gets.
class QuestCellView final {
public:
    enum class Kind {
        Row,    // across a window; offers the reward, or another quest
        Card,   // upright, offers the reward
        Compact // only tells
    };

    QuestCellView(platform::Parent parent, Kind kind);

    void Show(const QuestContent& content);
    void Hide() { _area.Object().SetActive(false); }
    platform::SceneObject& Object() const { return _area.Object(); }
    /// The button is seen only beside a quest that one may replace.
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
    platform::Image& _mark; // done
    platform::PriceButton _another;

public:
    Button& take;
    Button& reset;
};

/// What each quest of a new player's way brings.
std::vector<ItemImage> GetRookieRewards(const meta::QuestsDatabase& table, const RewardInfoHelper& rewards);

/// Keeps cells at the quests that the player has now: those of the chain, or afterwards those of the day.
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

    /// Keeps the cells true until the lifetime ends, and calls back now and after each change.
    void Subscribe(core::Lifetime& subscribed, std::vector<QuestCellView*> cells, std::function<void()> onChange = {});

    /// The quests as they stand in the cells.
    const meta::QuestEntities& Shown() const { return _shown; }
    /// Takes the reward of a cell's quest; false when there is nothing to get for it. A weapon or a skin is then shown
    /// in the cell's window.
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
