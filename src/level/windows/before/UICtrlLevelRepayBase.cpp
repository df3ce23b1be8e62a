/*
 * Works out from the kind of level and the running buffs which look the tag has, and fills it with
 * the level's coins, their magnification and a clock. WantedLook answers both whether the tag is
 * due and which look it takes, so the two follow one rule. The buffs are read anew at each
 * question and not kept, so an answer can change when a buff ends.
 */
#include "level/windows/before/UICtrlLevelRepayBase.h"

#include <algorithm>

#include "activities/buffs/UICtrlBuffToast.h"
#include "activities/merge/boost/MergeBoostManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/CoinsWithBuff.h"
#include "home/buffs/HomeBuffs.h"
#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"

namespace level {
namespace {

using boosters::BuffSystemManager;

// Used as indexes into Looks, so the order has to match that list; None comes last and stands for
// no tag.
enum LookOfTag : size_t { Buff, BuffShort, Hard, SuperHard, OneHitWin, None };

struct Buffs {
  bool isDouble = false, hasCoins = false;
  double seconds = 0;  // of the one that ends first
};

Buffs RunningBuffs() {
  const home::HomeBuffState state = home::HomeBuffState::Now();
  Buffs buffs{state.CollectDouble == boosters::DoubleStateKind::TimeBased, state.CoinRemainTime > 0};
  if (buffs.isDouble) buffs.seconds = state.DoubleRemainTime;
  if (buffs.hasCoins) {
    // With 600 seconds left of the double and 90 of the coins, the clock starts at 90.
    buffs.seconds = buffs.isDouble ? std::min(buffs.seconds, state.CoinRemainTime) : state.CoinRemainTime;
  }
  return buffs;
}

LookOfTag WantedLook() {
  const LevelKind kind = KindOfLevel();
  // Asked first, so running buffs never change the look of such a level.
  if (kind == LevelKind::OneHitWin) return OneHitWin;
  const Buffs buffs = RunningBuffs();
  if (buffs.isDouble || buffs.hasCoins) {
    // Buff is for a level that isn't normal or for both buffs at once; a normal level with one of
    // them gets BuffShort.
    return kind != LevelKind::Normal || (buffs.isDouble && buffs.hasCoins) ? Buff : BuffShort;
  }
  return kind == LevelKind::Hard ? Hard : kind == LevelKind::SuperHard ? SuperHard : None;
}

}  // namespace

// An index past the end is brought back to the last look: with five looks, None (5) becomes 4.
size_t UICtrlLevelRepayBase::Look() { return std::min<size_t>(WantedLook(), Looks.size() - 1); }
bool UICtrlLevelRepayBase::IsDue() { return WantedLook() != None; }

int UICtrlLevelRepayBase::GetMagnification() {
  // A level magnification of 3 gives 6 while the double runs, otherwise 3.
  return BuffSystemManager::MagnificationOfLevel() * (RunningBuffs().isDouble ? 2 : 1);
}

void UICtrlLevelRepayBase::RegisterEvent() {
  AddUIClickEvent(uiview->InfoBtn, [this] { OnClickInfoBtn(); });
}

void UICtrlLevelRepayBase::OnClickInfoBtn() {
  const int magnification = GetMagnification();
  if (magnification == 1 && !activities::MergeBoostManager::Instance().IsBoostActive()) return;
  activities::UICtrlBuffToast::ShowLevelStart(engine::RectTransform::Ensure(uiview->InfoBtn->GetNode()),
                                              magnification);
}

// How much more events collect is told while there are any.
void UICtrlLevelRepayBase::OnShow() {
  const LevelManager& level = LevelManager::Instance();
  const int coins = level.Coins().BaseOf(level.CurrentLevelScriptable().data.difficulty);
  const int magnification = GetMagnification();
  const Buffs buffs = RunningBuffs();
  uiview->CoinTxt_simple->SetString("+" + std::to_string(boosters::CoinsWithBuff(coins)));
  uiview->MagnificationTxt_simple->SetString("x" + std::to_string(magnification));
  uiview->MagnificationRoot.SetActive(magnification > 1 &&
                                      (buffs.isDouble || BuffSystemManager::Instance().IsBuffToastValid()));
  m_coinBuff = EventPanelList::All().Attach(EventPanelKind::CoinBuffIcon, PopPositionType::Main,
                                            *uiview->CoinBuffRoot);
  uiview->CoinIcon.SetActive(!m_coinBuff);
  uiview->RepayDoubleBuffObj.SetActive(buffs.isDouble);
  uiview->ClockRoot.SetActive(buffs.seconds > 0);
  if (buffs.seconds > 0) InitCommonClock(uiview->ClockRoot.Get(), buffs.seconds, "Clock_New_Red");
}

}  // namespace level
