/*
 * Runs an event in which tickets buy tiles on a square map, lines of tiles open doors, and doors
 * hold prizes. OnOpen picks the level, clears the counters and deals the first map. OnCollected
 * adds tickets and TrySpentBingoTickets spends them, one tile at a time. A new line goes on to
 * FinishOnceBingo, and the last line of a map to FinishMap, which deals the next map or ends the
 * round. Progress lives in the BingoActivity_ fields of User, which Fill and Take copy to and from
 * the cloud record. Prizes are credited before a BingoStamp is returned, so its reader only has to
 * show them.
 */
#include "events/bingo/BingoActivityManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "events/bingo/BingoMap.h"
#include "events/bingo/UICtrlBingoActivityMain.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "records/Bingo.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using namespace config::GameTable;
using Game::Proto::ConfBingoActivityData;
using player::User;
using rewards::RewardList;
using rewards::RewardManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kLeaveText = 21389;
constexpr int kAnyPrize = 862;      // behind a door that none is known for
constexpr int kMostDraws = 101;     // for a prize that no other door has
constexpr int kWinsForPage = 2;     // on a day: then it comes by itself
// It shares a field with the count of wins, which is never below zero. OnCollected has to test for
// it before it adds 1, or -1 would become 0 and the day's count would start again.
constexpr int kPageSeenToday = -1;  // in place of the day's wins
constexpr int kGuideDone = -1;

User& Kept() { return User::Instance(); }

void TellOfChange() { core::EventDispatcher::Notify(event::OnRefreshBingoActivityIcon); }

bool IsTicket(const rewards::RewardData& reward) {
  return reward.GetItemType() == rewards::ItemType::BingoTicket;
}

// Joins two lists by rewardId, so that a window shows one entry for each kind: 5 of an id and 3
// more of it become one entry of 8. An id that is new goes to the end, which keeps the order of
// what was there.
void AddTo(RewardList& all, const RewardList& more) {
  for (const rewards::RewardData& reward : more) {
    const auto same = std::ranges::find(all, reward.rewardId, &rewards::RewardData::rewardId);
    if (same != all.end()) {
      same->rewardNum += reward.rewardNum;
    } else {
      all.push_back(reward);
    }
  }
}

}  // namespace

// The prizes of the doors come first, then that of the round, then what the tiles gave. Tickets
// are still among them, though they are already in the counters.
RewardList BingoStamp::All() const {
  RewardList all;
  for (const BingoPrize& prize : prizes) AddTo(all, prize.given);
  AddTo(all, finalReward);
  AddTo(all, given);
  return all;
}

BingoActivityManager::BingoActivityManager()
    : CollectingEvent({.ActivityID = 27,
                       .ActivityName = "bingoactivity",
                       .IconType = home::enIconType::enBingoActivity,
                       .HotfixGroups = {"bingoactivity"},
                       .Page = PageOf<UICtrlBingoActivityMain>(BINGO_MAIN),
                       .LastPagePop = BINGO_SETTLE_MAIN}) {
  core::EventDispatcher::AddListener(player::event::OnNewDay,
                                     engine::On<&BingoActivityManager::OnNewDay>(this));
}

// ---------------------------------------------------------------- its round

void BingoActivityManager::OnOpen() {
  // Has to come first: it judges the round before by its count of lines and its row of the table,
  // and both are replaced below.
  CheckNewRoundLevel();
  Kept().BingoActivity_EventConfigId = Poster_Bingo::Instance().GetBingoEventConfigId();
  // Leaves before the loop is counted, so a round without a row doesn't use up the player's first
  // one, on which the guide and the first tickets depend.
  if (!BingoActivityConfigTableAsset.Lookup(Kept().BingoActivity_EventConfigId.Get())) return End();
  Kept().BingoActivity_PersonalEventLoop = Kept().BingoActivity_PersonalEventLoop + 1;
  const bool isFirst = Kept().BingoActivity_PersonalEventLoop == 1;
  // Tickets don't carry over into a new round. The count of lines has to be zero before the deal
  // below, because the number of the map is worked out from it.
  Kept().BingoActivity_TotalTicketCount = 0;
  Kept().BingoActivity_RemainTicketCount = 0;
  Kept().BingoActivity_CurrentRoundBingoCount = 0;
  Kept().BingoActivity_TotalConsumeTicketCount = 0;
  Kept().BingoActivity_EventLoop = Schedule().GetLoopNumByTime(Kept().AppTime);
  Kept().BingoActivity_OpenMainUIState = false;
  // Keeps OnCollected from opening the page by itself in the first round, until OnNewDay clears
  // the flag.
  if (isFirst) Kept().BingoActivity_ClickedIcon = true;
  if (!isFirst) SetAllGuidePassed();
  RefreshNewRoundData();
}

// Harder after a round that was won, easier after one that even the level below was too much for.
void BingoActivityManager::CheckNewRoundLevel() {
  const std::vector<int>& targets = ConfigTableData().FinalRewardBingoCount;
  const int hardest = int(targets.size()), lines = Kept().BingoActivity_CurrentRoundBingoCount;
  // With targets {9, 18, 36} and level 2, 18 lines or more lead to level 3, and 8 lines lead back
  // to level 1, which asks for 9. From 9 to 17 the level stays. The clamp keeps a kept level of 0,
  // or one beyond a shorter table, inside the list.
  int level = std::clamp(Kept().BingoActivity_CurrentLevel.Get(), 1, std::max(1, hardest));
  if (hardest < 2) {
    level = 1;
  } else if (lines >= targets[size_t(level - 1)]) {
    level = std::min(level + 1, hardest);
  } else if (level > 1 && lines < targets[size_t(level - 2)]) {
    --level;
  }
  Kept().BingoActivity_CurrentLevel = level;
}

// Nothing that was won is left behind a door.
void BingoActivityManager::OnClose() {
  // ClaimBox gives something only for doors that are open and not yet claimed, so whatever was
  // taken on the page is not given again.
  RewardList left;
  for (int door = 0; door < kLinesOfBingoMap; ++door) AddTo(left, ClaimBox(door));
  // Claiming has put the tickets into the event's own counters, so the window names only the other
  // prizes.
  std::erase_if(left, &IsTicket);
  if (!left.empty()) {
    ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonRewardNew>(
        BINGO_REWARD, {.RewardDataList = std::move(left), .IsPlayRewardMoveEffect = false});
  }
  Report("Bingo_Finish",
         {"event_loop", "personal_event_loop", "sumstamps", "sumconsume_stamps", "stamps_number",
          "bingo_number", "sumbingo_number", "bingo_rank", "checkerboard_num", "bingocoin_aim"});
}

// The level has to match exactly: a player who is past it isn't brought here, even with a step of
// the guide still open.
bool BingoActivityManager::IsPageDue() {
  return Kept().MaxLevel == OpenLevel() && (NeedShowFirstGuideStep() || NeedShowSecondGuideStep());
}

int BingoActivityManager::DoorsWaiting() {
  return int(std::ranges::count(Kept().BingoActivity_RewardClaimList.Get(), int(BingoRewardState::Unlocked)));
}

// Open doors go before everything else, then the mark for a page not yet seen in this round. After
// that it is 1 or 0: whether the tickets reach what NeedTicketNum asks for the rest of the map.
int BingoActivityManager::RedPointCount() {
  if (const int doors = DoorsWaiting(); doors > 0) return doors;
  if (!Kept().BingoActivity_OpenMainUIState) return kOnlyNew;
  return Kept().BingoActivity_RemainTicketCount - CurrentCollectNum() >= NeedTicketNum();  // that have landed
}

// Also clears the mark that the page was seen, so it may open by itself again today.
void BingoActivityManager::OnNewDay() {
  Kept().BingoActivity_DailyPassLevelCount = 0;
  Kept().BingoActivity_ClickedIcon = false;
}

// As many as a row has windows, beside those that he has won: the guide lights the first one. Who never comes has no
// ticket left at the end.
void BingoActivityManager::GiveFirstTickets() {
  // OpenMainUIState is what keeps this gift from coming twice, so OnPageSeen may set it only after
  // this call.
  if (Kept().BingoActivity_PersonalEventLoop != 1 || Kept().BingoActivity_OpenMainUIState) return;
  const std::vector<int>& rows = ConfigTableData().MapRow;
  // With 2 tickets to a tile and a first map of side 3, that is 6 tickets.
  const int tickets = ConfigTableData().TicketConsume * (rows.empty() ? 1 : rows.front());
  Kept().BingoActivity_TotalTicketCount = Kept().BingoActivity_TotalTicketCount + tickets;
  Kept().BingoActivity_RemainTicketCount = Kept().BingoActivity_RemainTicketCount + tickets;
}

void BingoActivityManager::OnPageSeen(bool isTapped) {
  if (IsOpen()) GiveFirstTickets();
  Kept().BingoActivity_DailyPassLevelCount = kPageSeenToday;
  Kept().BingoActivity_OpenMainUIState = true;
  // The first case that fits wins: a tap during the guide is reported as "icon", and anything
  // after the end as "end".
  const char* from = IsSettling()                                            ? "end"
                     : isTapped                                              ? "icon"
                     : NeedShowFirstGuideStep() || NeedShowSecondGuideStep() ? "guide"
                                                                             : "popup";
  Report("Bingo_Page_Show",
         {"event_loop", "personal_event_loop", "bingo_number", "stamps_number", "sumstamps", "bingo_rank",
          "checkerboard_num", "stamps_flip_number"},
         {{"bingo_page_from", from}});
  core::EventDispatcher::Notify(event::OnRefreshBingoActivityIcon);
}

// ---------------------------------------------------------------- its houses

// Without a row, as after an update of the tables, the round still goes on.
const BingoActivityConfigTableData& BingoActivityManager::ConfigTableData() const {
  // Static, because a reference to it is returned. Its three empty lists make TryGetRandomReward
  // fall back to kAnyPrize for each door, and without MapRow each map has side 5.
  static const BingoActivityConfigTableData none{.FinalRewardBingoCount = {36},
                                                 .FinalRewardID = {kAnyPrize},
                                                 .TiledRewardID = 857,
                                                 .BingoRewardIDList = {{}, {}, {}},
                                                 .WeightId = 1};
  const auto* row = BingoActivityConfigTableAsset.Lookup(Kept().BingoActivity_EventConfigId.Get());
  return row ? *row : none;
}

// Maps count from 1: with sides {3, 4, 5}, map 2 has side 4. A number outside the list gives side
// 5.
int BingoActivityManager::BingoMapRow() const {
  const std::vector<int>& sides = ConfigTableData().MapRow;
  const int house = Kept().BingoActivity_CurrentRoundResetMapCount;
  return house >= 1 && house <= int(sides.size()) ? sides[size_t(house - 1)] : 5;
}
// Whole maps only: if a map takes 3 lines, 7 lines make 2 finished maps.
int BingoActivityManager::CurrentRoundBingoProgress() const {
  return Kept().BingoActivity_CurrentRoundBingoCount / kLinesOfBingoMap;
}
int BingoActivityManager::MaxRoundBingo() const {
  return Kept().BingoActivity_FinalRewardBingoCount / kLinesOfBingoMap;
}
// A target of zero means that no round was dealt yet. Without the first test, 0 lines would count
// as a round that is won.
bool BingoActivityManager::IsFinishAllBingo() const {
  const int target = Kept().BingoActivity_FinalRewardBingoCount;
  return target >= 1 && Kept().BingoActivity_CurrentRoundBingoCount >= target;
}
int BingoActivityManager::FinalRewardId() const {
  const std::vector<int>& prizes = Kept().BingoActivity_RewardList;
  return prizes.empty() ? 0 : prizes.back();
}

// Runs for each new map, not just for a new round. It leaves the tickets and the round's count of
// lines alone, and clears what belongs to one map.
void BingoActivityManager::RefreshNewRoundData() {
  Kept().BingoActivity_FinishBingoCountInMap = 0;
  Kept().BingoActivity_OnceBingoConsumeTicketCount = 0;
  // Set before the two resets, since both read it: one for the gifts of tickets on this map, the
  // other for its side.
  Kept().BingoActivity_CurrentRoundResetMapCount = CurrentRoundBingoProgress() + 1;
  ResetBingoRewardData();
  ResetBingoMapData();
  TellOfChange();
}

void BingoActivityManager::ResetBingoRewardData() {
  const BingoActivityConfigTableData& config = ConfigTableData();
  // A level needs both a target and a prize, so the shorter list decides: 3 targets and 2 prizes
  // leave levels 1 and 2.
  const int levels = int(std::min(config.FinalRewardBingoCount.size(), config.FinalRewardID.size()));
  const int level = std::clamp(Kept().BingoActivity_CurrentLevel.Get(), 1, std::max(1, levels));
  const int target = levels > 0 ? config.FinalRewardBingoCount[size_t(level - 1)] : 0;
  Kept().BingoActivity_CurrentLevel = level;
  Kept().BingoActivity_FinalRewardBingoCount = target < 1 ? 36 : target;
  // Emptied first and then filled one prize at a time, because TryGetRandomReward looks into this
  // list to avoid what other doors already hold.
  Kept().BingoActivity_RewardList.Clear();
  for (const std::vector<int>& rows : config.BingoRewardIDList)
    Kept().BingoActivity_RewardList.Add(TryGetRandomReward(rows));
  // The prize of the round stands last, where FinalRewardId looks for it.
  Kept().BingoActivity_RewardList.Add(levels > 0 ? config.FinalRewardID[size_t(level - 1)] : kAnyPrize);

  std::vector<int> prizes = Kept().BingoActivity_RewardList;
  const size_t gifts = std::min(config.TicketRewardBoxList.size(), config.TicketRewardID.size());
  for (size_t i = 0; i < gifts; ++i) {
    // A place is the number of the map and a position in the list. On map 2, {2, 1} turns A, B, C,
    // F into A, T, B, C, F, and the tickets T then belong to the door of A. Later positions count
    // in the list as it has grown.
    const std::vector<int>& place = config.TicketRewardBoxList[i];
    if (place.size() != 2 || place[0] != Kept().BingoActivity_CurrentRoundResetMapCount) continue;
    if (place[1] >= 0 && place[1] <= int(prizes.size()))
      prizes.insert(prizes.begin() + place[1], config.TicketRewardID[i]);
  }
  Kept().BingoActivity_RewardList = prizes;
  // One state for each door, and one more at the end for the prize of the round.
  Kept().BingoActivity_RewardClaimList = std::vector(kLinesOfBingoMap + 1, int(BingoRewardState::Locked));
}

// Ids without a row are passed over, and if nothing usable is left the door gets kAnyPrize, so a
// gap in the tables never leaves it empty.
int BingoActivityManager::TryGetRandomReward(const std::vector<int>& ids) const {
  std::vector<const BingoActivityRewardTableData*> rows;
  for (int id : ids) {
    if (const auto* row = BingoActivityRewardTableAsset.Lookup(id)) rows.push_back(row);
  }
  if (rows.empty()) return kAnyPrize;
  std::ranges::stable_sort(rows, {}, &BingoActivityRewardTableData::RewardWeight);
  // The weights are rising bounds and not shares, which is why the rows are sorted first. With 20,
  // 50 and 100, a draw of 35 takes the row of 50, the first that reaches it.
  const int drawn = core::Utils::RandomRange(0, rows.back()->RewardWeight);
  const auto row = std::ranges::find_if(rows, [=](const auto* one) { return one->RewardWeight >= drawn; });
  if (row == rows.end() || (*row)->FinalRewardID.empty()) return kAnyPrize;
  int prize = 0;
  // Draws again while another door of this map has the prize. The limit ends the search when all
  // in the row are taken, and then the last draw stands, double or not.
  for (int i = 0; i < kMostDraws; ++i) {
    prize = (*row)->FinalRewardID[size_t(core::Utils::RandomRange(0, int((*row)->FinalRewardID.size())))];
    if (!std::ranges::count(Kept().BingoActivity_RewardList.Get(), prize)) break;
  }
  return prize;
}

// The tiles to come are laid out once for the whole map and kept, so leaving the game doesn't deal
// them again.
void BingoActivityManager::ResetBingoMapData() {
  const int side = BingoMapRow();
  const BingoTiledCount count =
      BingoActivityWeightTableAsset.RandomTiledCount(ConfigTableData().WeightId, side);
  Kept().BingoActivity_BingoMapData = std::vector(size_t(side) * size_t(side), int(BingoMapState::None));
  Kept().BingoActivity_FinalBingoIndexList = LayOutBingo(side, count);
}

// ---------------------------------------------------------------- tickets

void BingoActivityManager::OnCollected(int tickets) {
  Kept().BingoActivity_TotalTicketCount = Kept().BingoActivity_TotalTicketCount + tickets;
  Kept().BingoActivity_RemainTicketCount = Kept().BingoActivity_RemainTicketCount + tickets;
  TellOfChange();
  if (Kept().BingoActivity_DailyPassLevelCount == kPageSeenToday) return;
  Kept().BingoActivity_DailyPassLevelCount = Kept().BingoActivity_DailyPassLevelCount + 1;
  // On a map of side 5 this asks for 12 tickets, on one of side 4 for 9.
  const bool hasMany = Kept().BingoActivity_RemainTicketCount >= 3 * BingoMapRow() - 3;
  if (hasMany && Kept().BingoActivity_DailyPassLevelCount >= kWinsForPage &&
      !Kept().BingoActivity_ClickedIcon)
    OpenPage();
}

// Once the round is won, tickets buy nothing more, so none are said to be lost.
EventTokens BingoActivityManager::TokensLeft() const {
  const int tickets = IsFinishAllBingo() ? 0 : Kept().BingoActivity_RemainTicketCount.Get();
  return {.count = std::max(0, tickets), .sprite = BuffIcon(), .leaveText = kLeaveText};
}

bool BingoActivityManager::CanPlaceBingo() const {
  return Kept().BingoActivity_RemainTicketCount >= ConfigTableData().TicketConsume;
}

// What the table holds for a map of this side, less what was already spent on this map: 14 in the
// table and 6 spent leave 8. A side outside the table takes its nearest end.
int BingoActivityManager::NeedTicketNum() const {
  const int size = std::clamp(BingoMapRow() - kSmallestBingoMap, 0, int(kMostBingoTickets.size()) - 1);
  return kMostBingoTickets[size_t(size)] - Kept().BingoActivity_OnceBingoConsumeTicketCount;
}

// A need of zero or less would be met by any number of tickets, so it counts as nothing to offer.
bool BingoActivityManager::NeedShowFlipAll() const {
  const int needed = NeedTicketNum();
  return !IsFinishAllBingo() && needed > 0 && Kept().BingoActivity_RemainTicketCount >= needed;
}

// Spends the price of one tile and returns what came of it. A stamp without tiles means that it
// was refused and nothing was spent.
BingoStamp BingoActivityManager::TrySpentBingoTickets() {
  BingoStamp stamp;
  if (!IsOpen() || IsFinishAllBingo() || !CanPlaceBingo()) return stamp;
  // Dealing again also wipes the marks on the map, but the lines already counted and the doors
  // they opened stay.
  if (Kept().BingoActivity_FinalBingoIndexList->empty()) ResetBingoMapData();
  const int price = ConfigTableData().TicketConsume;
  Kept().BingoActivity_RemainTicketCount = Kept().BingoActivity_RemainTicketCount - price;
  Kept().BingoActivity_OnceBingoConsumeTicketCount = Kept().BingoActivity_OnceBingoConsumeTicketCount + price;
  Kept().BingoActivity_TotalConsumeTicketCount = Kept().BingoActivity_TotalConsumeTicketCount + price;

  std::vector<int> left = Kept().BingoActivity_FinalBingoIndexList, map = Kept().BingoActivity_BingoMapData;
  const int tile = TakeNextTile(left);
  stamp.tiles = {tile};
  if (tile >= 0 && tile < int(map.size())) map[size_t(tile)] = int(BingoMapState::Normal);
  stamp.line = FindNewLine(map, tile);
  for (int lit : stamp.line) map[size_t(lit)] = int(BingoMapState::Bingo);
  // Both copies are written back before the line is counted. FinishOnceBingo may deal the next
  // map, and writing them afterwards would put the old one over it.
  Kept().BingoActivity_FinalBingoIndexList = left;
  Kept().BingoActivity_BingoMapData = map;
  stamp.given = Give(ConfigTableData().TiledRewardID);
  if (!stamp.line.empty()) FinishOnceBingo(stamp);
  TellOfChange();
  return stamp;
}

// Repeats single stamps until the map is done, and adds them up into one. It never goes on into
// the next map, even if tickets are left.
BingoStamp BingoActivityManager::OnClickFlipAll() {
  BingoStamp all;
  if (!NeedShowFlipAll()) return all;
  while (!all.isMapDone) {
    BingoStamp next = TrySpentBingoTickets();
    // Tickets can run out before the map is done, and then isMapDone alone would never end the
    // loop.
    if (next.tiles.empty()) break;
    // The earlier tiles go in front, so that the page can show them in the order in which they
    // were stamped.
    next.tiles.insert(next.tiles.begin(), all.tiles.begin(), all.tiles.end());
    next.line.insert(next.line.begin(), all.line.begin(), all.line.end());
    // Keeps the door opened last. The prizes and finalReward need no joining: FinishMap alone
    // fills them, and it also sets isMapDone, which ends the loop.
    if (next.door < 0) next.door = all.door;
    AddTo(next.given, all.given);
    all = std::move(next);
  }
  Report("Bingo_Flipall_Click", {"event_loop", "personal_event_loop", "bingo_rank", "checkerboard_num",
                                 "sumconsume_cards", "sumbingo_number"});
  return all;
}

// A stamp counts as one line, however many tiles are lit with it.
void BingoActivityManager::FinishOnceBingo(BingoStamp& stamp) {
  Kept().BingoActivity_CurrentRoundBingoCount = Kept().BingoActivity_CurrentRoundBingoCount + 1;
  const int lines = Kept().BingoActivity_FinishBingoCountInMap + 1;
  Kept().BingoActivity_FinishBingoCountInMap = lines;
  // Doors open in order, whichever line it was: the second line of a map opens door 1.
  Kept().BingoActivity_RewardClaimList.Set(size_t(lines - 1), int(BingoRewardState::Unlocked));
  const bool isMapDone = lines == kLinesOfBingoMap;
  stamp.door = lines - 1;
  if (isMapDone) {
    MissionType::AddValue(MissionType::Bingo, 1);
    Report("Bingo3_Connect", {"event_loop", "personal_event_loop", "sumstamps", "sumconsume_stamps",
                              "bingo_rank", "checkerboard_num"});
  }
  Report("Bingo_Chest_Unlock", {"event_loop", "personal_event_loop", "bingo_number", "bingo_rank",
                                "checkerboard_num", "stamps_flip_number", "chest_number"});
  // Comes after the reports, since it may deal the next map, which sets the count of lines to zero
  // and moves the number of the map on.
  if (isMapDone) FinishMap(stamp);
}

// All that it still holds is given, and the next house dealt, in one step: no moment at which the game is left can
// give anything twice, or lose it.
void BingoActivityManager::FinishMap(BingoStamp& stamp) {
  stamp.isMapDone = true;
  // The doors have to be emptied before RefreshNewRoundData, which replaces both the prizes and
  // the states. Those claimed earlier are passed over.
  for (int door = 0; door < kLinesOfBingoMap; ++door) {
    if (DoorState(door) == BingoRewardState::Unlocked) stamp.prizes.push_back({door, ClaimBox(door)});
  }
  if (!IsFinishAllBingo()) return RefreshNewRoundData();
  if (DoorState(kLinesOfBingoMap) != BingoRewardState::Claimed) {
    // Marked before it is given, as with the doors, so that the prize of the round goes out once.
    Kept().BingoActivity_RewardClaimList.Set(kLinesOfBingoMap, int(BingoRewardState::Claimed));
    stamp.finalReward = Give(FinalRewardId());
  }
  EndOnPage();
}

// ---------------------------------------------------------------- doors

BingoRewardState BingoActivityManager::DoorState(int door) const {
  // A door outside the list reads as Locked, so it can't be claimed.
  const std::vector<int>& states = Kept().BingoActivity_RewardClaimList;
  return door >= 0 && door < int(states.size()) ? BingoRewardState(states[size_t(door)])
                                                : BingoRewardState::Locked;
}

// Tickets that lie behind a door follow its prize in the list; the last one is that of the round.
std::vector<int> BingoActivityManager::RewardIdsOf(int door) const {
  // Walks the list from the start, since added tickets shift what follows. In A, T, B, C, F with
  // three doors, door 0 has A and T, and door 1 has B. The last entry is never reached, as it
  // belongs to no door.
  const std::vector<int>& prizes = Kept().BingoActivity_RewardList;
  const auto holdsTickets = [](int bundle) {
    return std::ranges::any_of(RewardManager::Instance().GetRewardBundle(bundle), IsTicket);
  };
  size_t at = 0;
  for (int i = 0; at + 1 < prizes.size(); ++i) {
    std::vector<int> ids{prizes[at++]};
    // Looks for added tickets only if the list is longer than the doors and the round's prize
    // need. Otherwise a prize that itself holds tickets would be taken for an addition to the door
    // before it.
    const bool hasMore = prizes.size() > size_t(kLinesOfBingoMap + 1);
    while (hasMore && at + 1 < prizes.size() && holdsTickets(prizes[at])) ids.push_back(prizes[at++]);
    if (i == door) return ids;
  }
  return {};
}

// Gives nothing for a door that is locked or already claimed, and refuses the place of the round's
// prize, which only FinishMap gives.
RewardList BingoActivityManager::ClaimBox(int door) {
  if (door >= kLinesOfBingoMap || DoorState(door) != BingoRewardState::Unlocked) return {};
  RewardList given;
  // Set before anything is given, so that a second call finds the door claimed.
  Kept().BingoActivity_RewardClaimList.Set(size_t(door), int(BingoRewardState::Claimed));
  for (int bundle : RewardIdsOf(door)) AddTo(given, Give(bundle));
  TellOfChange();
  return given;
}

// Tickets are the event's own.
RewardList BingoActivityManager::Give(int bundleId) {
  // The whole bundle is returned for the page to show, but only what isn't a ticket goes through
  // the RewardManager.
  const RewardList bundle = RewardManager::Instance().GetRewardBundle(bundleId);
  RewardList items;
  for (const rewards::RewardData& reward : bundle) {
    if (!IsTicket(reward)) {
      items.push_back(reward);
      continue;
    }
    Kept().BingoActivity_RemainTicketCount = Kept().BingoActivity_RemainTicketCount + reward.rewardNum;
    Kept().BingoActivity_TotalTicketCount = Kept().BingoActivity_TotalTicketCount + reward.rewardNum;
  }
  RewardManager::Instance().SendReward(items, core::CommonSourceAlias::BingoReward);
  return bundle;
}

// ---------------------------------------------------------------- the guide

bool BingoActivityManager::NeedShowFirstGuideStep() const {
  return Kept().BingoActivity_PersonalEventLoop == 1 && Kept().BingoActivity_TotalConsumeTicketCount == 0 &&
         Kept().BingoActivity_GuideStep == 0;
}
bool BingoActivityManager::NeedShowSecondGuideStep() const {
  return Kept().BingoActivity_RulesInstructionCompleted && Kept().BingoActivity_GuideStep == 1;
}
void BingoActivityManager::SetRulesGuideCompleted() {
  Kept().BingoActivity_RulesInstructionCompleted = true;
  Kept().BingoActivity_GuideStep = 1;
  TellOfChange();
}
void BingoActivityManager::SetAllGuidePassed() {
  Kept().BingoActivity_RulesInstructionCompleted = true;
  Kept().BingoActivity_GuideStep = kGuideDone;
}

// ---------------------------------------------------------------- the cloud

void BingoActivityManager::Fill(ConfBingoActivityData& record) const {
  const User& user = Kept();
  const auto fill = [](const std::vector<int>& from, auto* to) { to->Assign(from.begin(), from.end()); };
  // The loop as of now, which Take compares with its own. The one noted at the opening goes
  // separately, in m_eventloop. The step of the guide and the daily fields aren't in the record
  // and stay as they are on the device.
  record.set_loopnumber(Schedule().GetLoopNumByTime(user.AppTime));
  record.set_totalticketcount(user.BingoActivity_TotalTicketCount);
  record.set_remainticketcount(user.BingoActivity_RemainTicketCount);
  record.set_eventconfigid(user.BingoActivity_EventConfigId);
  record.set_finishbingocountinmap(user.BingoActivity_FinishBingoCountInMap);
  record.set_currentlevel(user.BingoActivity_CurrentLevel);
  record.set_personalenterloop(user.BingoActivity_PersonalEventLoop);
  record.set_m_eventloop(user.BingoActivity_EventLoop);
  record.set_currentroundbingocount(user.BingoActivity_CurrentRoundBingoCount);
  record.set_currentroundresetmapcount(user.BingoActivity_CurrentRoundResetMapCount);
  record.set_finalrewardbingocount(user.BingoActivity_FinalRewardBingoCount);
  record.set_oncebingoconsumeticketcount(user.BingoActivity_OnceBingoConsumeTicketCount);
  record.set_totalconsumeticketcount(user.BingoActivity_TotalConsumeTicketCount);
  record.set_rulesinstructioncompleted(user.BingoActivity_RulesInstructionCompleted);
  record.set_ispageseen(user.BingoActivity_OpenMainUIState);
  fill(user.BingoActivity_RewardList, record.mutable_rewardlist());
  fill(user.BingoActivity_RewardClaimList, record.mutable_rewardclaimlist());
  fill(user.BingoActivity_BingoMapData, record.mutable_bingomapdata());
  fill(user.BingoActivity_FinalBingoIndexList, record.mutable_finalbingoindexlist());
}

// Replaces the progress and merges nothing. Both tests come before the first write, so a record
// that is refused changes nothing.
void BingoActivityManager::Take(const ConfBingoActivityData& record) {
  User& user = Kept();
  if (record.loopnumber() != Schedule().GetLoopNumByTime(user.AppTime)) return;
  // A record without a target or prizes was made before any map was dealt, and taking it would
  // leave a round that can't be won.
  if (record.finalrewardbingocount() < 1 || record.rewardlist().empty()) return;
  const auto take = [](const auto& list) { return std::vector<int>(list.begin(), list.end()); };
  user.BingoActivity_TotalTicketCount = record.totalticketcount();
  user.BingoActivity_RemainTicketCount = record.remainticketcount();
  user.BingoActivity_EventConfigId = record.eventconfigid();
  user.BingoActivity_FinishBingoCountInMap = record.finishbingocountinmap();
  user.BingoActivity_CurrentLevel = record.currentlevel();
  user.BingoActivity_PersonalEventLoop = record.personalenterloop();
  user.BingoActivity_EventLoop = record.m_eventloop();
  user.BingoActivity_CurrentRoundBingoCount = record.currentroundbingocount();
  user.BingoActivity_CurrentRoundResetMapCount = record.currentroundresetmapcount();
  user.BingoActivity_FinalRewardBingoCount = record.finalrewardbingocount();
  user.BingoActivity_OnceBingoConsumeTicketCount = record.oncebingoconsumeticketcount();
  user.BingoActivity_TotalConsumeTicketCount = record.totalconsumeticketcount();
  user.BingoActivity_RulesInstructionCompleted = record.rulesinstructioncompleted();
  user.BingoActivity_OpenMainUIState = record.ispageseen();
  user.BingoActivity_RewardList = take(record.rewardlist());
  user.BingoActivity_RewardClaimList = take(record.rewardclaimlist());
  user.BingoActivity_BingoMapData = take(record.bingomapdata());
  user.BingoActivity_FinalBingoIndexList = take(record.finalbingoindexlist());
  core::EventDispatcher::Notify(event::OnRefreshBingoActivityIcon);
}

// ---------------------------------------------------------------- reports

void BingoActivityManager::Report(const char* event, std::initializer_list<std::string_view> names,
                                  analytics::Parameters first) const {
  using std::to_string;
  const User& kept = Kept();
  const auto lit =
      std::ranges::count_if(kept.BingoActivity_BingoMapData.Get(), [](int state) { return state > 0; });
  // A name passed to Report has to stand in this table, as its match is used without a test, so a
  // new name needs a row here first. Some numbers go under two names. When a door opens,
  // chest_number is that door counted from 1.
  const std::pair<std::string_view, std::string> values[] = {
      {"event_loop", to_string(kept.BingoActivity_EventLoop)},
      {"personal_event_loop", to_string(kept.BingoActivity_PersonalEventLoop)},
      {"bingo_number", to_string(kept.BingoActivity_FinishBingoCountInMap)},
      {"chest_number", to_string(kept.BingoActivity_FinishBingoCountInMap)},
      {"sumbingo_number", to_string(kept.BingoActivity_CurrentRoundBingoCount)},
      {"stamps_number", to_string(kept.BingoActivity_RemainTicketCount)},
      {"sumstamps", to_string(kept.BingoActivity_TotalTicketCount)},
      {"sumconsume_stamps", to_string(kept.BingoActivity_TotalConsumeTicketCount)},
      {"sumconsume_cards", to_string(kept.BingoActivity_TotalConsumeTicketCount)},
      {"stamps_flip_number", to_string(lit)},
      {"bingo_rank", to_string(ConfigTableData().WeightId)},
      {"checkerboard_num", to_string(kept.BingoActivity_CurrentRoundResetMapCount)},
      {"bingocoin_aim", IsFinishAllBingo() ? "True" : "False"}};
  // The parameters given by the caller stay in front, and the named ones follow in the order asked
  // for.
  for (std::string_view name : names) {
    const auto* value = std::ranges::find(values, name, &std::pair<std::string_view, std::string>::first);
    first.emplace_back(name, value->second);
  }
  analytics::Report(event, first);
}

}  // namespace events
