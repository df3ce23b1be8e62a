// When the event shows itself, what it explains, and what it reports.
#include <algorithm>

#include "analytics/Report.h"
#include "events/knockball/KnockBallActivityManager.h"
#include "events/knockball/ui/UICtrlKnockBallActivityMain.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

// Place i in this list is bit i of popBallSwitches, which is stored for the run. A new number put
// in the middle would give the bits already set another meaning.
constexpr int AutoPopBallThresholds[] = {20, 50, 100};
// Levels after which an icon that was never tapped opens its page.
constexpr int UnclickedIconPopPassCount = 2;

KnockBallInstructionEntry EntryOf(KnockBallLevelFeatureType type) {
  switch (type) {
    case KnockBallLevelFeatureType::PanelMove:
      return {1791, 24681, 24682};
    case KnockBallLevelFeatureType::PanelRotate:
      return {1792, 24679, 24680};
    case KnockBallLevelFeatureType::PanelLift:
      return {1793, 24683, 24684};
    case KnockBallLevelFeatureType::Obstacle:
      return {1790, 24685, 24686};
  }
  // For any other type the entry has IconId 0, which CollectPendingInstructions leaves out.
  return {};
}

}  // namespace

// ---------------------------------------------------------------- its page

// A kill may have come while balls flew: at the next start they are back, before the page is opened.
void KnockBallActivityManager::OnReady() {
  TakeBackLostBalls();
  if (IsRunning() && NeedGuide(KnockBallGuideStep::Icon)) OpenPage("guide");
}

// It may have been put off to a later visit, and the balls spent meanwhile.
bool KnockBallActivityManager::IsPageWanted() {
  return IsRunning() && (NeedGuide(KnockBallGuideStep::Icon) || HasSpendableBalls());
}

void KnockBallActivityManager::OfferLastBalls() {
  // With the page already open the player can spend the balls there, and no second one is queued.
  if (UICtrlKnockBallActivityMain::UICtrl()) return;
  ui::AutoPopConfig page = Def.Page.Create(Def.LastPagePop);
  // Asked again later, as the balls may be gone by the time the page's turn comes.
  page.Condition = [this] { return HasSpendableBalls(); };
  OpenAtEnd(std::move(page));
}

// Once for each number of balls.
void KnockBallActivityManager::TryAutoPopUI() {
  if (TryAutoPopUIByUnclickedIcon()) return;
  for (size_t i = 0; i < std::size(AutoPopBallThresholds); ++i) {
    // The bit is not set here but in OnPageShown, so a page that was put off does not use up its
    // number.
    if (BallCount() >= AutoPopBallThresholds[i] && !(Data().popBallSwitches >> i & 1)) return OpenPage();
  }
}

void KnockBallActivityManager::OnPageShown() {
  for (size_t i = 0; i < std::size(AutoPopBallThresholds); ++i) {
    // Marks all numbers reached, not just the one that opened the page: 55 balls set the bits of
    // 20 and 50 together, value 3, and the next page of this kind waits for 100.
    if (BallCount() >= AutoPopBallThresholds[i]) Data().popBallSwitches = Data().popBallSwitches | 1 << i;
  }
}

bool KnockBallActivityManager::TryAutoPopUIByUnclickedIcon() {
  if (Data().iconClicked || m_sessionPassCount < UnclickedIconPopPassCount) return false;
  // Once per start of the game, as the flag is not stored. It must stay behind the check above, or
  // the first win would use it up. On false, TryAutoPopUI goes on to the numbers of balls.
  if (std::exchange(m_sessionUnclickedIconPopped, true)) return false;
  OpenPage();
  return true;
}

// ---------------------------------------------------------------- what it explains

// Step by step, in the first run of a player.
bool KnockBallActivityManager::NeedGuide(KnockBallGuideStep step) const {
  // The steps go strictly in order: with None stored, Icon alone is needed, and StartBtn follows
  // once OnFinishGuide has stored Icon. The first run has personal_event_loop 1, since
  // TryInitActivityData counts it up from 0.
  return State() == ActivityState::ON && Data().personal_event_loop < 2 && int(step) == Data().guideStep + 1;
}

std::vector<KnockBallInstructionEntry> KnockBallActivityManager::CollectPendingInstructions(
    const std::vector<int>& itemIds, const std::vector<KnockBallLevelFeatureType>& features) const {
  std::vector<KnockBallInstructionEntry> entries;
  const bool isLearning = Data().personal_event_loop < 2;  // to shoot, before all else
  // In the first run no card is shown until the last guide step is done; later runs skip this
  // test, even if the guide was left unfinished.
  if (isLearning && Data().guideStep < int(KnockBallGuideStep::FireViewport)) return entries;
  const auto add = [&](KnockBallInstructionEntry entry) {
    const bool isListed =
        std::ranges::find(entries, entry.IconId, &KnockBallInstructionEntry::IconId) != entries.end();
    // Several items or features can share an icon, and one card is enough for them. The icon is
    // the key here and in the stored list, so a new feature under a known icon brings no card.
    if (entry.IconId > 0 && !isListed && !Data().introducedIconIds.Contains(entry.IconId))
      entries.push_back(entry);
  };
  for (const int id : itemIds) {
    if (const auto* row = config::GameTable::KnockBallItemConfigTableAsset.Lookup(id))
      add({row->IconId, row->NicknameId, row->DescId});
  }
  for (const KnockBallLevelFeatureType type : features) add(EntryOf(type));
  // Nothing is marked as seen here: until MarkIconIntroduced is called for an icon, its card is
  // collected again.
  return entries;
}

void KnockBallActivityManager::MarkIconIntroduced(int iconId) {
  // The list is not cleared when a run begins, so a card stays introduced in later runs; the test
  // keeps each id in it once.
  if (iconId > 0 && !Data().introducedIconIds.Contains(iconId)) Data().introducedIconIds.Add(iconId);
}

// ---------------------------------------------------------------- reports

void KnockBallActivityManager::Report(const char* name, int levelId, Values more) const {
  // Callers without a level at hand may pass 0 and get the one the player is to play next.
  if (levelId < 1) levelId = NextLevelId();
  Values values{{"event_loop", std::to_string(Data().loopNum)},
                {"personal_event_loop", std::to_string(Data().personal_event_loop)},
                {"event_level", std::to_string(KnockBallLevelCode::GetGroupId(levelId))},
                {"level_number", std::to_string(KnockBallLevelCode::GetLevelIndex(levelId))},
                {"use_number", std::to_string(Data().use_number)},
                {"group_id", std::to_string(Data().configId)},
                {"tokens_earned", std::to_string(Data().tokens_earned)},
                {"user_level_number", std::to_string(Data().user_level_number)}};
  values.insert(values.end(), more.begin(), more.end());
  analytics::Report(name, values);
}

void KnockBallActivityManager::LogOpenEvent(std::string_view from, int levelId) const {
  // "expired" is left for the time between, when the event is no longer ON but its settling is not
  // finished, as when the last balls are being spent.
  const bool isNormal = State() == ActivityState::ON || Record().IsSettleFinish();
  Report("VozeRavo_Show", levelId,
         {{"page_from", from == "popup" ? "pop" : std::string(from)},
          {"event_state", isNormal ? "normal" : "expired"},
          {"retry_count", std::to_string(Data().streakOpenCount)},
          {"tokens_current", std::to_string(BallCount())}});
}

}  // namespace events
