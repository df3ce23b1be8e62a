#pragma once
// The race of the champions clash over the board: the player and his opponent, a bar between them, and who is
// ahead. What each gains flies there, and the bar follows as it lands.
#include <array>

#include "events/championsclash/ChampionsCollectHandler.h"
#include "events/championsclash/UIItemChampionsClashPlayer.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// "+25", on its way from the board to the banner. Those of a lollipop grow until it is done.
class UIItemChampionsClashScore : public ui::UIItemBase {
 public:
  TEXTS(ScoreText);
  void ShowAt(engine::Vec3 position);  // in the interface's world
  void SetScore(int score, int multiplier = 1);
  void FlyTo(engine::Node& target, std::function<void()> onArrived);
  void Recycle(float delay = 0) override;
};

struct ChampionsClashBannerSide : ui::PartGroup {
  NODES(playerRoot, winObj);
  TEXTS(leadText);
};

struct UIViewChampionsClashGameBanner : ui::UIViewBase {
  NODES(dynamicRoot, scoreTarget, scoreOtherStart, toast);
  TEXTS(clockText, detailStageText);
  BUTTONS(detailBtn, detailCloseBtn);
  NODES(detail);  // both of them large, with names and scores
  LIST_OF(engine::Node, detailPlayers);
  PARTS(ui::ProgressBar, progressBar);
  PARTS(engine::RectTransform, bannerRoot);
  LIST_OF(ChampionsClashBannerSide, sides);  // the player, and the other
};

class UICtrlChampionsClashGameBanner
    : public ui::UICtrlBase<UICtrlChampionsClashGameBanner, UIViewChampionsClashGameBanner> {
 public:
  static constexpr int MIN_TOTAL_SCORE = 4000;
  static float ProgressOf(int self, int other);  // 0.2 to 0.8; in the middle when they are equal

  // --- as the level's screen tells it ---
  void OnWindowOpens() { uiview->bannerRoot.SetActive(false); }
  void OnWindowOpened();
  void OnGameUIStateBusy() { m_isCovered = true; }
  void OnGameUIStateFree();

 private:
  using Item = engine::Ref<UIItemChampionsClashScore>;
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;

  void RefreshPlayers();
  void OnStallChanged();
  void RefreshProgressBar(bool isMoving);
  void ShowLead(int lead);
  void ShowEntry(const ChampionsClashScoreEntry& entry);
  Item AddScore(const ChampionsClashScoreEntry& entry);
  void Fly(Item item, int score);

  void OnStageWon();
  void OnRunWon() { ShowWinner(0); }
  void OnRunLost();
  void ShowWinner(int side);
  void ShowDetail();
  void HideDetail();
  void OnScored() { m_hasScored = true; }
  void TryStartGuide();
  void TryShowStall();

  using Players = std::array<engine::Ref<UIItemChampionsClashPlayer>, 2>;
  Players m_players, m_detailPlayers;
  Item m_accumulated;  // of a lollipop at work
  int m_accumulatedScore = 0;
  int m_stage = 0;
  bool m_isCovered = false;  // by a window of the level
  bool m_isDecided = false;  // the run has ended: what is shown stays
  bool m_hasScored = false;  // in this move
};

}  // namespace events
