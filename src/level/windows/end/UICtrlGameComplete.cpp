/*
 * Shows what a won level has earned and lets the player go on, with or without an advert that
 * doubles the coins. OnShow settles the reward, buttons and event panels but keeps the counters
 * hidden; OnOpenAnimationEnd then starts them, and a coin buff adds further steps by timers. Those
 * steps and the advert button share m_skipCoinBuffAnim, which stops whatever of the buff is still
 * to come. The amounts stay with GameCompleteManager, from the base through the buffed to the
 * total one. Both ways on end in PlayCloseAni, which answers whoever opened the page.
 */
#include "level/windows/end/UICtrlGameComplete.h"

#include "adverts/Adverts.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/Format.h"
#include "level/GameCompleteManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "level/windows/before/LevelCard.h"
#include "level/windows/end/EndPageAdvert.h"
#include "player/User.h"

namespace level {
namespace {

using adverts::Adverts;
using engine::On;
using player::User;

constexpr int kLevelCompleteText = 40020;  // "Level {0} complete"
constexpr int kWinAudio = 3, kBuffAudio = 709;
constexpr int kCoinsCountAudio[] = {18, 19, 20};  // by difficulty
constexpr int kPlainCoins = 1, kBuffedCoins = 2;  // styles of their number
constexpr int kDoubleLevel = 20;                  // from this level on the coins can be doubled
constexpr float kAfterAdvert = 0.2f;              // seconds
constexpr char kDoubleFrom[] = "DoubleReward_LevelCoin";
constexpr char kCoinBuffClip[] = "ui_anim_gamecomplete_coin_doublebuff";
constexpr char kCoinShowClip[] = "ui_anim_gamecomplete_coin_show";

GameCompleteManager& Reward() { return GameCompleteManager::Instance(); }

void PlayCoinCountAudios() {
  // The cast also turns a negative difficulty into a huge number, so one comparison covers both
  // ends: 0 plays 18, 2 plays 20, and 3 or more plays nothing.
  const auto difficulty = size_t(LevelManager::Instance().CurrentLevelScriptable().data.difficulty);
  if (difficulty < std::size(kCoinsCountAudio)) {
    app::AudiosManager::Instance().PlayOneShot(kCoinsCountAudio[difficulty]);
  }
}

}  // namespace

// Each group gets both handlers, whichever of its buttons ChangeBtnState shows later.
void UICtrlGameComplete::RegisterEvent() {
  for (const auto& group : uiview->Btns) {
    AddUIClickEvent(group->NormalBtn, [this] { OnClickClose(); });
    AddUIClickEvent(group->ADBtn, [this] { OnClickADBtn(); });
  }
}

// The next endless one counts already.
static std::string TitleOfWonLevel() {
  constexpr int kInfiniteLevelText = 20945;
  const bool isInfinite = InfiniteLevelsManager::IsInfiniteLevel();
  // With a RankLevel of 8 the title says 7, the level just won; an ordinary level takes OpenLevel
  // as it is.
  return engine::FormatText(
      config::GameTable::GetStr(isInfinite ? kInfiniteLevelText : kLevelCompleteText),
      isInfinite ? InfiniteLevelsManager::RankLevel() - 1 : LevelManager::Instance().OpenLevel);
}

void UICtrlGameComplete::OnShow() {
  // Were the page shown again after a doubling, the flag left from then would suppress the buff's
  // animation.
  m_skipCoinBuffAnim = false;
  app::AudiosManager::Instance().PlayOneShot(kWinAudio);
  PreloadAdvertFor(EndPage::Succeed);
  Adverts::Preload();
  ShowEvents();
  // Comes before ChangeBtnState and ShowReward, which both read the amounts of the reward.
  Reward().CheckReward();
  uiview->LevelText->SetString(TitleOfWonLevel());
  ChangeBtnState();
  uiview->DiamondGroup_rect.SetActive(Reward().IsSendMiniBuildCurrency());
  uiview->GetCoinMono.SetActive(false);  // they appear once the page stands
  uiview->DiamondAnim.SetActive(false);
  LayOut();
}

void UICtrlGameComplete::ChangeBtnState() {
  using config::GlobalTableID::DoubleCoinStartLevel;
  // A zero in the table means that nothing is set there, and 20 applies: level 19 gets no
  // doubling, level 20 may. A setting of 30 moves the start to 30.
  const int set = config::GameTable::GlobalConfigAsset.Param(DoubleCoinStartLevel, 0);
  const int from = set != 0 ? set : kDoubleLevel;
  const bool canDouble = Reward().OriginRewardCoinCount() > 0 && LevelManager::Instance().OpenLevel >= from &&
                         Reward().IsSendMiniBuildCurrency() &&
                         Adverts::IsOffered(adverts::place::DoubleCoins);
  ShowButtons(uiview->Btns, canDouble);
}

// ---------------------------------------------------------------- running events

void UICtrlGameComplete::ShowEvents() {
  // A panel that can still refresh itself is kept; otherwise a new one is attached. Without a
  // place for it the pointer becomes null, which the other methods take as "no such panel".
  const auto attach = [](EventPanelPtr& panel, EventPanelKind kind, engine::Node* place) {
    if (panel && panel->Refresh()) return;
    panel = place ? EventPanelList::All().Attach(kind, PopPositionType::Win, *place) : nullptr;
  };
  attach(m_banners, EventPanelKind::Banners,
         uiview->BuffBannerRoot ? &uiview->BuffBannerRoot->GetNode() : nullptr);
  attach(m_streakItem, EventPanelKind::StreakBadge, uiview->LevelStreakItemRoot_tra.Get());
  uiview->LevelStreakItemRoot_tra.SetActive(m_streakItem != nullptr);
}

void UICtrlGameComplete::LayOut() {
  // The banners' root takes part in the centring only when there are banners, so an empty one does
  // not shift the card.
  CenterCard(uiview->CenterHelper, false, m_banners ? uiview->BuffBannerRoot.Get() : nullptr);
}

// ---------------------------------------------------------------- the reward appears

void UICtrlGameComplete::OnOpenAnimationEnd() {
  if (m_streakItem) m_streakItem->OnWindowOpened();
  ShowReward();
  if (m_banners) m_banners->OnWindowOpened();
}

void UICtrlGameComplete::ShowReward() {
  // Diamonds come before the check on the coin counter, so they appear even in a layout without
  // one.
  if (Reward().IsSendMiniBuildCurrency() && uiview->DiamondAnim) {
    uiview->DiamondAnim->SetCount(GameCompleteManager::DiamondCount());
    uiview->DiamondAnim->Show();
  }
  if (!uiview->GetCoinMono) return;
  ColorCoins(kPlainCoins);
  // The count begins without the buff, in the plain style, even if one applies: 50 coins buffed to
  // 100 first show 50, and OnCoinBuffDoubleAnimEnd runs them up to 100.
  uiview->GetCoinMono->SetCount(Reward().BaseRewardCoinCount());
  uiview->GetCoinMono->Show();
  if (!Reward().IsCoinBuffAppliedThisLevel()) return;
  if (!m_coinBuffIcon && uiview->CoinBuffRoot) {
    m_coinBuffIcon = EventPanelList::All().Attach(EventPanelKind::CoinBuffIcon, PopPositionType::Win,
                                                  *uiview->CoinBuffRoot);
  }
  // Waits for the length of the clip that shows the coins, so that the buff's clip does not cut it
  // short.
  RegisterTimer(uiview->GetCoinMono->MainAni->Length(kCoinShowClip), [this] { PlayCoinBuffDoubleAnim(); });
}

void UICtrlGameComplete::PlayCoinBuffDoubleAnim() {
  if (m_skipCoinBuffAnim) return;
  const float length = uiview->GetCoinMono->MainAni->Play(kCoinBuffClip);
  // A clip without length would leave nothing to wait for, so the count goes straight on to the
  // buffed amount.
  if (length <= 0) return OnCoinBuffDoubleAnimEnd();
  RegisterTimer(length, [this] { OnCoinBuffDoubleAnimEnd(); });
}

void UICtrlGameComplete::OnCoinBuffDoubleAnimEnd() {
  // Asked again because the advert button may have been tapped while the clip was playing.
  if (m_skipCoinBuffAnim) return;
  ColorCoins(kBuffedCoins);
  app::AudiosManager::Instance().PlayOneShot(kBuffAudio);
  PlayCoinCountAudios();
  uiview->GetCoinMono->ShowEffect(Reward().BaseRewardCoinCount(), Reward().OriginRewardCoinCount(), {});
}

// Puts the coins at once into the state in which the buff's animation would have left them, so
// that CountDoubledReward can count on from there. The exchange sets the flag on the first call,
// buff or not, and makes later calls return at once.
void UICtrlGameComplete::CancelCoinBuffAnim() {
  if (std::exchange(m_skipCoinBuffAnim, true) || !Reward().IsCoinBuffAppliedThisLevel()) return;
  RecycleTimer();
  if (!uiview->GetCoinMono) return;
  uiview->GetCoinMono->ResetSwitch();
  uiview->GetCoinMono->MainAni->Stop();
  uiview->GetCoinMono->SetCount(Reward().OriginRewardCoinCount());
  ColorCoins(kBuffedCoins);
}

void UICtrlGameComplete::ColorCoins(int style) {
  if (uiview->CoinTextColor) uiview->CoinTextColor->ApplyStyle(style);
}

// ---------------------------------------------------------------- buttons

// He has watched it: whatever has become of the page.
static void PayDouble() {
  Reward().OnRewardVideoSucceed();
  User& user = User::Instance();
  if (user.LevelCompleteCoinsFirstDoubleSuccess) user.LevelCompleteCoinsFirstDoubleSuccess = false;
}

void UICtrlGameComplete::OnClickADBtn() {
  // A failed check leaves the page as it was, with its animation running and both ways on still
  // open.
  if (!Adverts::Check()) return;
  CancelCoinBuffAnim();
  IsClosing = true;
  OnAdvertShown();
  // The advert may outlast the page. The reward is therefore paid without touching the page, and
  // the page is told only if the Ref still finds it.
  Adverts::ShowToDouble(adverts::place::DoubleCoins,
                        [self = engine::Ref<UICtrlGameComplete>(this)](bool rewarded) {
                          if (rewarded) PayDouble();
                          if (self) self->OnAdvertAnswer(rewarded);
                        });
}

void UICtrlGameComplete::OnAdvertShown() {
  User& user = User::Instance();
  if (user.LevelCompleteCoinsFirstDoubleAdShow) user.LevelCompleteCoinsFirstDoubleAdShow = false;
}

void UICtrlGameComplete::OnAdvertAnswer(bool rewarded) {
  // Without a reward the page leaves all the same, after the short pause, so a broken-off advert
  // does not hold the player here.
  RegisterTimer(kAfterAdvert,
                [this, rewarded] { rewarded ? CountDoubledReward() : PlayCloseAni(CloseType::NextBtnNoAd); });
}

void UICtrlGameComplete::CountDoubledReward() {
  PlayCoinCountAudios();
  analytics::Report("DoubleReward_Button_Click", {{"where_from", kDoubleFrom}});
  // The diamonds are counted up only if doubling really adds some; they run beside the coins, and
  // the page does not wait for them.
  if (Reward().DiamondDoubleCount() > GameCompleteManager::DiamondCount() && uiview->DiamondAnim) {
    uiview->DiamondAnim->ShowEffect(GameCompleteManager::DiamondCount(), Reward().DiamondDoubleCount(), {});
  }
  auto leave = [this] { PlayCloseAni(CloseType::NextBtnNoAd); };
  if (!uiview->GetCoinMono) return leave();
  // The coins start from the buffed amount that CancelCoinBuffAnim has put there. The page leaves
  // when the count is done, or at once above if there is no counter to call back.
  uiview->GetCoinMono->ShowEffect(Reward().OriginRewardCoinCount(), Reward().TotalRewardCoinCount(), leave);
}

// ---------------------------------------------------------------- the way on

void UICtrlGameComplete::PlayCloseAni(CloseType style) {
  IsClosing = true;
  // The answer is true for NextBtnNoAd, used after an advert whether rewarded or not, and false
  // for the plain button.
  m_data.Set(style == CloseType::NextBtnNoAd);
}

}  // namespace level
