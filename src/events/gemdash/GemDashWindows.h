#pragma once
// What the player sees of the gem dash: five tubes below a pool, the end of a round, and the store.
#include "activities/race/RacePages.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/gemdash/GemDashManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UIList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// How many gems he has: those that are bought fly here.
class UIItemGemDashBalance : public ui::UIItemBase {
 public:
  TEXTS(GemsCount_txt);
  void ShowCount();

 private:
  void OnCreated() override;
};

// ---------------------------------------------------------------- a round

class UIItemGemDashPipe : public ui::UIItemBase {
 public:
  NODES(Owner, Waiting, HeadRoot, SelfBg);  // or nobody yet
  NODES(DiamondFlowEffect);                 // gems fall through it while it fills
  PARTS(home::UIItemName, NameItem);
  TEXTS(TokenCount_txt);
  PARTS(ui::ProgressBar, Fill);

  void Show(const GemDashLane* lane, int full);                // where it stood before what is pending
  engine::Task<> Drop(int tokens, engine::CancelToken shown);  // up to so many

 private:
  void OnCreated() override;
  void OnCount(float value);
  engine::Ref<home::UIItemCommonHead> m_head;
  float m_holds = 1, m_tokens = 0;
};

struct UIViewGemDashMain : UIViewEventWindow {
  BUTTONS(Start_btn, Store_btn, Offer_btn, Instruction_btn);
  TEXTS(RoundTitle_txt, Desc_txt, PoolCount_txt, Buy_txt, FreeResetCountdown_txt);
  TEXTS(RivalsCome_txt);  // in place of their names, before the round
  NODES(Lift, Miner);     // he comes down to the tubes before the round, and sits by the pool in it
  PARTS(UIItemGemDashBalance, Balance);
  NODES(Start_root, Buy_root, Play_root);  // what the button does
  NODES(StoreRedPoint_obj, OfferRedPoint_obj);
  PARTS(ui::ProgressBar, Pool);
  LIST_OF(UIItemGemDashPipe, PipeRoots);  // the player's first
};
class UICtrlGemDashMain : public EventWindowOf<UICtrlGemDashMain, GemDashManager, UIViewGemDashMain> {
 public:
  // Tokens that fill a tube to the top, by the size of the pool.
  static int GetFullCapByPoolTotal(int poolTotal);
  void OpenStore(const char* pageFrom);

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  void Tick() override;
  void Refresh();
  std::function<void()> RefreshLater();
  void ShowBalance();
  void ShowDots();
  void OnStart();
  void OnPool(float value);
  void Follow();
  void OnOnline();
  engine::Task<> PlayIncrementalSyncFlow(engine::CancelToken shown);
  void ShowSettlement();
  bool m_isInSight = false, m_isFilling = false;
};

struct GemDashResult {
  int earned = 0;
};
struct UIViewGemDashResult : ui::UIViewBase {
  CLOSE_BUTTONS(Continue_btn, BlackBackBtn);
  NODES(Gem, GemCollect_trans);  // from where they fly to the balance
  NODES(SuccessTitle_obj, FailureTitle_obj);
  TEXTS(Desc_txt, Earned_txt, GemsCount_txt);
};
class UICtrlGemDashResult
    : public ui::UICtrlBase<UICtrlGemDashResult, UIViewGemDashResult, ui::Shows<GemDashResult>> {
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  int GemsBefore() const;
};

// ---------------------------------------------------------------- the store

class UIItemGemDashStore : public ui::UIItemBase {
 public:
  PARTS(rewards::PrizeBox, Prize);
  TEXTS(GemCost_txt, ExchangeCount_txt);
  BUTTONS(Exchange_btn);
  NODES(Finish_obj, Dear, Best);  // all are taken; too dear now; the dearest that he can have
  void Show(const GemDashExchangeTableData& item, bool isBest, std::function<void(int)> onTap);

 private:
  void OnCreated() override;
  int m_item = 0;
  std::function<void(int)> m_onTap;
};
struct UIViewGemDashStore : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  PARTS(UIItemGemDashBalance, Balance);
  BUTTONS(Offer_btn);
  PARTS(ui::UIList, Items);
};
class UICtrlGemDashStore : public EventWindowOf<UICtrlGemDashStore, GemDashManager, UIViewGemDashStore> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void OnEnd() override;
  void Refresh();
  void Exchange(int itemId);
  void AskAgain();
};

class UICtrlGemDashOffer : public shop::OfferPageOf<UICtrlGemDashOffer, GemDashManager> {
  void OnEnd() override { GemDashManager::Instance().OnOfferSeen(); }
};
class UICtrlGemDashInstruction : public EventRulesOf<UICtrlGemDashInstruction> {};

// ---------------------------------------------------------------- elsewhere

struct UIViewBuffBannerGemDash : ui::UIViewBase {
  BUTTONS(BannerBgBtn, Start_btn);
  NODES(StartText_obj, Spend_obj);  // on the button: for free, or for coins
  TEXTS(RoundNum_txt, PoolCount_txt, PlayerTokens_txt, BuyText_txt);
  PARTS(ui::ProgressBar, Pool);
};
class UICtrlBuffBannerGemDash : public ui::UICtrlBase<UICtrlBuffBannerGemDash, UIViewBuffBannerGemDash,
                                                      home::UICtrlBuffBannerActivityBase> {
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  static void OpenPage();
};

class UICtrlIconGemDash : public UICtrlCollectingIcon<UICtrlIconGemDash, GemDashManager> {
  void OnInit() override {
    AddEvent(event::OnRefreshGemDashIcon, engine::On<&UICtrlIconGemDash::SpanTick>(this));
  }
  void Refresh() override;
  void OnCollected() override;
};

}  // namespace events
