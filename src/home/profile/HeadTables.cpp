/*
 * Answers which heads, frames, badges and name styles can be drawn, shown or used. RefreshList
 * sorts the heads into two lists from which GetRandomIcon draws, so it has to run first. For the
 * looks on offer, IsVisible asks the events and IsUnlock asks what the player was given; both
 * refuse a season's SVIP looks while SVIP is switched off.
 */
#include "home/profile/HeadTables.h"

#include <algorithm>
#include <charconv>

#include "activities/TimeActivityControllerManager.h"
#include "assets/AssetManager.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/motion/Chance.h"
#include "events/season/SeasonActivityManager.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/User.h"
#include "player/UserAvatarData.h"

namespace home {
namespace {

using events::SeasonActivityManager;
using player::User;
using player::UserAvatarData;

// The event must exist, be running and offer this very look.
bool IsShownByEvent(int activityId, int headIconId) {
  auto* event = activities::TimeActivityControllerManager::Instance().GetActivityManager(activityId);
  return event && event->State() == activities::ActivityState::ON && event->OffersLook(headIconId);
}

constexpr char kHeads[] = "heads";  // all but the first

// Scales a chance to an index: 0.6 of 4 gives 2. The cap keeps a chance of 1 from yielding 4, one
// past the end. The count must not be 0, which the callers rule out.
size_t AnyOf(size_t count) { return std::min(size_t(engine::Chance() * float(count)), count - 1); }

}  // namespace

bool AreHeadsHere() { return assets::AssetManager::IsGroupReady(kHeads); }

void BringHeads() {
  // No notification is sent in this case, so whoever waits for one should ask AreHeadsHere first.
  if (AreHeadsHere()) return;
  assets::AssetManager::StartDownloadGroup(
      kHeads, [] { core::EventDispatcher::Notify(event::OnAvatarDecorationResourceReady, kHeads); });
}

std::shared_ptr<const engine::Sprite> HeadIconTable::GetIcon(int id) const {
  const HeadIconTableData* row = Lookup(id);
  // An unknown id and a row without a picture both give null.
  return row && !row->ImageName.empty() ? assets::AssetManager::LoadSprite(row->ImageName, true) : nullptr;
}

int HeadIconTable::HeadRealIndex() {
  return config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::HeadRealIndex, 31);
}

void HeadIconTable::RefreshList() {
  // Starting from empty lists also brings back the real heads that GetRandomIcon has taken out.
  m_chooseHeadIconList.clear();
  m_realHeadIconList.clear();
  for (const HeadIconTableData& icon : Rows()) {
    const auto* offered = GameTable::HeadIconChooseTableAsset.LookupByIcon(icon.ID);
    if (offered && offered->Type == HeadIconType::defaultHead) m_chooseHeadIconList.push_back(icon.ID);
    // Real heads are those that aren't on offer and whose ids start at HeadRealIndex. A row on
    // offer as something other than a default head enters neither list.
    if (!offered && icon.ID >= HeadRealIndex()) m_realHeadIconList.push_back(icon.ID);
  }
}

int HeadIconTable::GetRandomIcon(bool isCanReal, bool isCanSystem, bool& isReal) {
  const bool hasReal = isCanReal && !m_realHeadIconList.empty();
  // The toss is needed only when both kinds are allowed; otherwise a real head is taken whenever
  // one is left.
  isReal = hasReal && (!isCanSystem || engine::Chance() < 0.5f);
  if (isReal) {
    const auto drawn = m_realHeadIconList.begin() + ptrdiff_t(AnyOf(m_realHeadIconList.size()));
    const int icon = *drawn;
    // A real head is drawn once until the next RefreshList, so that two players don't share it.
    // The id was copied before, as erasing invalidates the iterator.
    m_realHeadIconList.erase(drawn);
    return icon;
  }
  // Once the real heads are used up, default ones stand in, even if only real ones were asked for;
  // isReal then says false. 0 means that there was nothing to draw.
  if ((!isCanReal && !isCanSystem) || m_chooseHeadIconList.empty()) return 0;
  return m_chooseHeadIconList[AnyOf(m_chooseHeadIconList.size())];
}

// ---------------------------------------------------------------- what is offered

std::vector<int> HeadIconChooseTableData::GetActivityIds() const {
  std::vector<int> ids;
  for (size_t start = 0; start < ActivityId.size();) {
    // The last piece has no '|' behind it and ends with the text. For "12|40" the pieces start at
    // 0 and 3, and the next start, 6, ends the loop.
    const size_t end = std::min(ActivityId.find('|', start), ActivityId.size());
    const char *from = ActivityId.data() + start, *to = ActivityId.data() + end;
    int id = 0;
    const auto [rest, error] = std::from_chars(from, to, id);
    // Only whole positive numbers count: "12|x|7a|40" gives 12 and 40.
    if (error == std::errc() && rest == to && id > 0) ids.push_back(id);
    start = end + 1;
  }
  return ids;
}

bool HeadIconChooseTableData::IsSvipSeasonCosmetic() const {
  return HeadIconId == User::SEASON_SVIP_NAME_STYLE_ID ||
         HeadIconId == SeasonActivityManager::SvipAvatarFrameId();
}
bool HeadIconChooseTableData::IsSvipSeasonCosmeticHiddenBySwitch() const {
  return IsSvipSeasonCosmetic() && !SeasonActivityManager::Instance().IsSvipOn();
}

// What the player was given is kept by the look's own id, frames too.
bool HeadIconChooseTableData::IsUnlock() const {
  if (IsSvipSeasonCosmeticHiddenBySwitch()) return false;
  const UserAvatarData& given = UserAvatarData::Instance();
  switch (Type) {
    case HeadIconType::seasonFrame:
    case HeadIconType::SeasonNameStyle:
      // The two season passes are separate: the golden one doesn't unlock the SVIP looks.
      return IsSvipSeasonCosmetic() ? User::Instance().SeasonActivitySvipState
                                    : User::Instance().SeasonActivityGoldenState;
    case HeadIconType::restrictedFrame:
      return given.unlockedFrameList.Contains(HeadIconId);
    case HeadIconType::AchievementFrame:
      return given.achievementUnlockFrameList.Contains(HeadIconId);
    case HeadIconType::Badge:
      return given.badgeList.Contains(HeadIconId);
    case HeadIconType::NameStyle:
      return given.nameStyleList.Contains(HeadIconId);
    // The remaining types, such as default heads, don't have to be earned.
    default:
      return true;
  }
}

bool HeadIconChooseTableData::IsVisible() const {
  if (IsSvipSeasonCosmeticHiddenBySwitch()) return false;
  // "-1" marks a look that doesn't depend on events. With anything else one running event must
  // offer it, so an empty list of events hides it.
  if (StartTime == "-1") return true;
  return std::ranges::any_of(GetActivityIds(),
                             [this](int activityId) { return IsShownByEvent(activityId, HeadIconId); });
}

bool HeadIconChooseTableData::IsFrame() const {
  return Type == HeadIconType::defaultFrame || Type == HeadIconType::seasonFrame ||
         Type == HeadIconType::restrictedFrame || Type == HeadIconType::AchievementFrame;
}
bool HeadIconChooseTableData::IsNameStyle() const {
  return Type == HeadIconType::DefaultNameStyle || Type == HeadIconType::SeasonNameStyle ||
         Type == HeadIconType::NameStyle;
}

// The first row with this look's id wins; null means that the look isn't on offer.
const HeadIconChooseTableData* HeadIconChooseTable::LookupByIcon(int iconId) const {
  const auto row = std::ranges::find(Rows(), iconId, &HeadIconChooseTableData::HeadIconId);
  return row == Rows().end() ? nullptr : &*row;
}

int HeadIconChooseTable::HeadCount() const {
  return int(std::ranges::count(Rows(), HeadIconType::defaultHead, &HeadIconChooseTableData::Type));
}

// Their rows are numbered from 0.
int HeadIconChooseTable::RandomHeadIcon() const {
  const int count = HeadCount();
  // This relies on the default heads having the lowest row numbers: with 8 of them, rows 0 to 7
  // are drawn. Another type placed among these would be handed out as a head.
  const HeadIconChooseTableData* row = count > 0 ? Lookup(int(AnyOf(size_t(count)))) : nullptr;
  return row ? row->HeadIconId : 0;
}

}  // namespace home
