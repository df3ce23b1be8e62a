#pragma once
// The levels of a group in a row, each with its prize, and a bar that fills up to the one that was passed. The last one's
// chest stands beside it.
#include "engine/loop/Cancel.h"
#include "engine/loop/Task.h"
#include "engine/ui/ScrollRect.h"
#include "rewards/ui/GUIItemNum.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// A prize: one item of a bundle, or the chest that holds all of it. A tap says what is in it.
class KnockBallProgressItem : public ui::UIItemBase {
 public:
  static KnockBallProgressItem* Spawn(engine::Node* parent, float scale);
  // All prizes of a bundle, or its chest.
  static std::vector<engine::Ref<KnockBallProgressItem>> SpawnAll(engine::Node* parent, int rewardId,
                                                                  int boxId);

  void SetReward(int rewardId, int boxId, int bundleIndex = 0);
  void SetPassed(bool isPassed);
  bool IsPassed() const { return m_isPassed; }
  void SetInteractive(bool isInteractive) { rewardBoxBtn.SetActive(isInteractive); }
  void Recycle(float delay = 0) override;
  void OnCreated() override;

  NODES(itemRoot, checkMark);
  LIST_OF(engine::Node, rewardBoxObjs);  // the chests, by BoxId
  BUTTONS(rewardBoxBtn);

 private:
  void OnTap();
  engine::Ref<rewards::GUIItemNum> m_rewardItem;
  int m_rewardId = 0;
  bool m_isPassed = false;
};

class KnockBallProgress : public ui::UIItemBase {
 public:
  void RefreshView();
  void PlayLevelPassed(int levelId);
  engine::Task<> WaitProgressFilled();  // of the level that was passed last
  void RecycleView();

  // Where the bar ends for a level: in the middle of its prize, from 0 to 1.
  static float GetProgress(int levelIndex, int nodeCount);

  NODES(itemContent);
  PARTS(ui::ProgressBar, progressBar);
  BUTTONS(finalProgressBoxBtn);

 private:
  engine::Task<> PlayPass(int levelId, engine::CancelToken token);
  void ShowRewards(int levelId, const KnockBallProgressItem& item) const;

  std::vector<engine::Ref<KnockBallProgressItem>> m_items;
  int m_builtGroupId = -1;
  bool m_isFilling = false;
  engine::CancelSource m_play;
};

}  // namespace events
