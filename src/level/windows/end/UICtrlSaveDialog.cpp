/*
 * Builds the list of what giving up would lose from the entries that SaveDialogManager has chosen.
 * SetState is the way in: it clears the old list, sizes the board by the number of entries and
 * then adds them one by one. An entry is either a small window of its own or a common item whose
 * looks come from kLooks and whose number or icon may come from the stake. A one-hit-win level
 * shows a single window in place of the list.
 */
#include "level/windows/end/UICtrlSaveDialog.h"

#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "events/supercards/UIItemSuperCardLevelBase.h"

namespace level {
namespace {

using engine::Vec2;
using enum SaveDialogTypeEnum;

constexpr int kLossText = 21721;
constexpr int kInARow = 960800, kSeason = 960801, kToMerge = 960802, kEndless = 960803, kTeam = 20987;

// The looks of those that are an icon with a cross or a number.
struct EntryLook {
  // The key by which ShowEntry finds the row.
  SaveDialogTypeEnum type;
  int word;          // below it: what it is, or whose
  const char* icon;  // null: the event names it
  // If set, the entry shows a cross here and no number.
  std::optional<Vec2> cross;
  std::optional<Vec2> numberAlone;  // where the number stands when nothing else is listed
};
// Searched by type, so the order of rows doesn't matter. The types that ShowEntry opens as windows
// have no row here. A row with neither position still shows its number, at the default place of
// SaveDialogCommonData.
constexpr EntryLook kLooks[] = {
    {StreakWinTop, 21284, "ui_savedialog_streak3", Vec2{59.7f, -68.2f}, {}},
    {UltimateWinTop, 20930, "ui_savedialog_ultimate_top", Vec2{74.1f, -58}, {}},
    {FlyDogLastLives, 914600, nullptr, Vec2{59.7f, -70}, {}},
    {FlyDog, 914600, nullptr, Vec2{59.7f, -70}, {}},
    {CakeAdventureBoxOrDouble, 20320, "element_common_red", {}, Vec2{65, -65}},
    {CakeAdventureUnlock, 20320, "element_common_red", {}, Vec2{65, -65}},
    {MissileRaceBoxOrDouble, 20366, "element_common_square", {}, Vec2{65, -65}},
    {MissileRaceUnlock, 20366, "element_common_square", {}, Vec2{65, -65}},
    {SeasonUnlockBox, kSeason, nullptr, {}, Vec2{55, -57.8f}},
    {SeasonUnlockReward, kSeason, nullptr, {}, Vec2{55, -57.8f}},
    {SuperColorAccumulate, 913300, "ui_savedialog_supercolor", Vec2{74.1f, -58}, {}},
    {TennisDuel, 21413, "ui_tennisduel_dynamic_collect", {}, {}},
    {TempleDigging, 914500, "ui_savedialog_templedigging", {}, Vec2{65, -65}},
    {ActivitySuperPropeller, 913130, "ui_savedialog_superpropeller", Vec2{74.1f, -58}, {}},
    {LevelStreak, kInARow, nullptr, {}, Vec2{65, -65}},
    {BraveRush, 916700, "ui_braverush_collect_star", {}, Vec2{65, -65}},
    {MergeRush, kToMerge, nullptr, {}, {}},
    {Merge3, kToMerge, nullptr, {}, {}},
    {Merge4, kToMerge, nullptr, {}, {}},
    {Merge5, kToMerge, nullptr, {}, {}},
    {GVG, 918300, "ui_teamgvg_new_icon_coin", {}, {}},
    {GVE, kTeam, "ui_icon_collect_item_team_gve", {}, {}},
    {Bingo, 915001, "ui_bingoactivity_icon_collectible", {}, {}},
    {DragonNest, 919700, "ui_dragon_nest_coin_icon", {}, {}},
    {FogExploration, 919201, "ui_itemnumicon_fogexplorationenergy", {}, {}},
    {InfiniteLevel, kEndless, "ui_infinite_cup_1", {}, {}},
    {SorvaneAscent, 915480, nullptr, {}, Vec2{65, -65}},
    {Pinata, 911700, nullptr, {}, Vec2{65, -65}},
    {RaceVoyage, 915220, nullptr, {}, Vec2{65, -65}},
};

// Merges the fixed looks with the stake of this level. Here listed is how many entries are shown
// in all, which decides where the number stands.
SaveDialogCommonData DataOf(const EntryLook& look, const LevelStake& stake, int listed) {
  SaveDialogCommonData data;
  data.IconName = look.icon ? look.icon : stake.icon;
  data.Word = look.word;
  data.ShowCross = look.cross.has_value();
  // Leaving here keeps SaveNumber empty, and by that SetState hides the number.
  if (look.cross) {
    data.CrossPosition = *look.cross;
    return data;
  }
  data.SaveNumber = std::to_string(stake.count);
  // BraveRush alone has its number at (65, -65), but beside others at the default (60, -58.5). The
  // season entries have a place for either case: (55, -57.8) alone and (40, -58.5) in company.
  if (listed == 1 && look.numberAlone) {
    data.SaveTextPosition = *look.numberAlone;
  } else if (look.type == SeasonUnlockBox || look.type == SeasonUnlockReward) {
    data.SaveTextPosition = {40, -58.5f};
  }
  return data;
}

}  // namespace

// Sets each part whether it is seen or not, so that an item carries nothing over from an entry it
// showed before.
void SaveDialogCommonAsset::SetState(const SaveDialogCommonData& data) {
  SignalDialogIcon_image->sprite = assets::AssetManager::LoadSprite(data.IconName);
  Word->SetString(data.Word);
  SignalIconCrossSign_obj.SetActive(data.ShowCross);
  SignalIconCrossSign_obj->SetAnchoredPosition(data.CrossPosition);
  SignalIconCount_text_simple.SetActive(!data.SaveNumber.empty());
  SignalIconCount_text_simple->SetString(data.SaveNumber);
  engine::RectTransform::Ensure(SignalIconCount_text_simple->GetNode())
      .SetAnchoredPosition(data.SaveTextPosition);
}

void UICtrlSaveDialog::SetState() {
  // SetState may be called again on an open window; without this the new entries would be added to
  // the old ones.
  Clear();
  const SaveDialogManager& manager = SaveDialogManager::Instance();
  const bool isOneHitWin = manager.IsOneHitWinSaveDialog();
  uiview->BoarderNormal.SetActive(!isOneHitWin);
  uiview->BoarderOneHitWin.SetActive(isOneHitWin);
  uiview->SaveDialogTxt.SetActive(!isOneHitWin);
  // Comes before the branch, as the one-hit-win window sits in the same grid and needs its columns
  // and scale too.
  Arrange(manager.GetNeedShowSaveDialogCount());
  if (isOneHitWin) {
    m_details.push_back(UICtrlSaveDialogOneHitWin::OpenChildUI(&uiview->DialogParents->GetNode()));
    return;
  }
  uiview->SaveDialogTxt->SetString(kLossText);
  for (const SaveDialogManager::Entry& entry : manager.SavaDialogList()) ShowEntry(entry);
}

// Fits the grid and the board's height to the number of entries. Two entries give two columns at
// scale 1.35 and a height of 112 + 240 * 1.35 = 436; three give 112 + 240 = 352; five give two
// rows and 112 + 480 = 592.
void UICtrlSaveDialog::Arrange(int count) {
  constexpr float kRow = 240, kAround = 112;
  const float scale = count > 2 ? 1 : 1.35f;  // so few have room
  // Four stand as two by two instead of three and one. The clamp keeps at least one column when
  // the count is 0.
  uiview->DialogParents->columns = count == 4 ? 2 : std::clamp(count, 1, 3);
  uiview->DialogParents->GetNode().SetLocalScale(scale);
  auto& board = engine::RectTransform::Ensure(uiview->GetNode());
  board.SetSizeDelta({board.SizeDelta().x, kAround + kRow * (count > 3 ? 2 : scale)});
}

void UICtrlSaveDialog::ShowEntry(const SaveDialogManager::Entry& entry) {
  engine::Node* parent = &uiview->DialogParents->GetNode();
  // These three need more than an icon with a number, so they open their own windows and never
  // reach the table.
  switch (entry.type) {
    case AbyssalQuest:
      return m_details.push_back(UICtrlSaveDialogAbyssalQuest::OpenChildUI(parent, entry.stake));
    case OneShot:
      return m_details.push_back(UICtrlSaveDialogOneShot::OpenChildUI(parent, entry.stake));
    case ActivitySuperCardBuff:
      return m_details.push_back(UICtrlSaveDialogSuperCard::OpenChildUI(parent));
    default:
      break;
  }
  const auto look = std::find_if(std::begin(kLooks), std::end(kLooks),
                                 [&](const EntryLook& each) { return each.type == entry.type; });
  // A type without a row is left out of the list silently.
  if (look == std::end(kLooks)) return;
  auto* asset = ui::GUIManager::Instance().AddUIItem<SaveDialogCommonAsset>(parent);
  if (!asset) return;
  asset->SetState(DataOf(*look, entry.stake, SaveDialogManager::Instance().GetNeedShowSaveDialogCount()));
  m_saveDialogAssetList.push_back(asset);
}

void UICtrlSaveDialog::Clear() {
  // The list is emptied before its items are recycled, so m_saveDialogAssetList never holds an
  // item that was given back. The test skips those that have gone by themselves.
  for (const auto& asset : std::exchange(m_saveDialogAssetList, {})) {
    if (asset) asset->Recycle();
  }
  for (const auto& detail : std::exchange(m_details, {})) {
    // Ended at once, because SetState fills the same parent again right after Clear.
    if (detail) detail->DestroyImmediately();
  }
}

// ---------------------------------------------------------------- details

void UICtrlSaveDialogAbyssalQuest::OnShow() {
  // The coloured number is one more than the count: a count of 2 out of 5 reads 3/5.
  std::string text = engine::FormatText("<color=#469A19>{0}</color>/", m_data.count + 1);
  if (m_data.of > 0) text += std::to_string(m_data.of);
  uiview->AbyssalQuestCount_text->SetString(text);
}

void UICtrlSaveDialogOneShot::OnShow() {
  uiview->OneShotCount_text_simple->SetString("x" + std::to_string(m_data.count));
}

void UICtrlSaveDialogSuperCard::OnShow() {
  using enum events::UIItemSuperCardLevelBase::State;
  // Empties m_cards as well, which the loop below relies on: its size serves as the tier and has
  // to start at 0.
  for (const auto& card : std::exchange(m_cards, {})) {
    if (card) card->Recycle();
  }
  const int won = events::ActivitySuperCardBuffMgr::Instance().GetUnlockedTierCount();
  for (const auto& root : uiview->LevelRoots) {
    const int tier = int(m_cards.size());
    // A card that couldn't be made is stored as null all the same, so that the tiers stay in step
    // with the roots.
    m_cards.push_back(events::UIItemSuperCardLevelBase::SpawnByTier(tier, root.Get()));
    if (m_cards.back()) m_cards.back()->Refresh(tier < won ? Unlocked : MenuPlayLocked);
    // With two tiers won, roots 0 and 1 are shown, both unlocked. With none won, max(0, 1) leaves
    // root 0 visible with its locked card.
    root->SetActive(tier < std::max(won, 1));  // or the first, on the way to which he is
  }
}

}  // namespace level
