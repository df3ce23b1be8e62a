#pragma once
// The pages of the champions clash around its bracket: how the player joins, whom he meets, how a stage ended,
// and the last prize. The bracket itself: UICtrlChampionsClashMain.h; the banner in levels:
// UICtrlChampionsClashGameBanner.h.
#include "activities/race/WinnerReward.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/championsclash/UIItemChampionsClashPlayer.h"
#include "home/icons/UICtrlIconBase.h"
#include "ui/core/UICtrlBaseClock.h"

namespace events {

// The invitation, and the way back into a run.
struct ChampionsClashStartData {
  const char* pageFrom = "icon";  // for reports: "guide", "popup"
};
struct UIViewChampionsClashStart : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, closeBtn);
  BUTTONS(infoBtn, startBtn, continueBtn);
  NODES(freeLifeObj, ClockRootTransform);
};
class UICtrlChampionsClashStart
    : public ui::UICtrlBase<UICtrlChampionsClashStart, UIViewChampionsClashStart,
                            ui::Shows<ChampionsClashStartData, ui::UICtrlBaseClock>> {
  void RegisterEvent() override;
  void OnShow() override;
  void Refresh();
  void OnStart();
  static void OpenMatch();
};

// The eight of the first stage come together.
struct UIViewChampionsClashMatch : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, closeBtn);
  TEXTS(matchText);
  LIST_OF(engine::Node, playerRootList);
};
class UICtrlChampionsClashMatch
    : public ui::UICtrlBase<UICtrlChampionsClashMatch, UIViewChampionsClashMatch> {
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  std::string_view OpenClip() const override { return "ui_anim_ChampionsClashMatch_in"; }
  std::vector<engine::Ref<UIItemChampionsClashPlayer>> m_players;
};

struct UIViewChampionsClashStageSettle : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, closeBtn);
  NODES(selfRoot, otherOldRoot, otherNewRoot);
  TEXTS(oldStageText, newStageText, resultText);  // the next round, and whom he meets there
};
class UICtrlChampionsClashStageSettle
    : public ui::UICtrlBase<UICtrlChampionsClashStageSettle, UIViewChampionsClashStageSettle,
                            ui::Shows<ChampionsClashStageResult>> {
  void OnShow() override;
  std::string_view OpenClip() const override;
  void Break(bool isSelf);
  void ShowNext();
  std::vector<engine::Ref<UIItemChampionsClashPlayer>> m_players;
};

class UICtrlChampionsClashFinalReward : public WinnerRewardOf<UICtrlChampionsClashFinalReward> {
  void OnShow() override;
};

// What the event is about, and what scores how much.
struct UIViewChampionsClashInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, closeBtn);
  BUTTONS(scoresBtn, rulesBtn);  // each leads to the other half
  NODES(rules, scores);
};
class UICtrlChampionsClashInstruction
    : public ui::UICtrlBase<UICtrlChampionsClashInstruction, UIViewChampionsClashInstruction> {
  void RegisterEvent() override;
  void OnShow() override { ShowScores(false); }
  void ShowScores(bool isShown);
};

class UICtrlIconChampionsClash : public home::UICtrlCollectIconBase<UICtrlIconChampionsClash> {
  std::string IconCollectItemImgName() const override { return "ui_icon_championsclash"; }
  void OnInit() override;
  void SpanTick() override;
  void OnClickBtn() override;
};

// --- into home's queue of pop-ups ---
void OpenChampionsClashStart(const char* pageFrom);
void OpenChampionsClashStageSettle(ChampionsClashStageResult result, std::function<void()> onClose);

}  // namespace events
