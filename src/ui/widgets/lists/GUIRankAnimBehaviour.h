#pragma once
// Shows on an endless list how the player's row has climbed: it lifts off, passes the rows that it overtook,
// each of which slides down by one place, and drops into its new one. The list's data are the new ones.
//
//   list->RankAnim->Init(up, down);                       // what the row plays; their seconds
//   if (list->RankAnim->PrepareSwitch(from, to, [this] { ShowRewards(); })) list->RankAnim->Switch();
#include <functional>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/motion/Tween.h"
#include "engine/ui/RectTransform.h"

namespace ui {

class GUIInfiniteScrollView;
class IInfiniteScrollViewItem;

// What the list's cells can do besides.
class IGUIRankAnimItem {
 public:
  virtual void RefreshWithOldIndex(int oldIndex) = 0;          // shows its row with the place it had
  virtual float Play(std::string_view /*clip*/) { return 0; }  // as it lifts off and lands; its seconds

 protected:
  ~IGUIRankAnimItem() = default;
};

class GUIRankAnimBehaviour : public engine::Component {
 public:
  using Cell = IInfiniteScrollViewItem;
  using CellAnim = std::function<float(Cell& cell)>;  // plays it; its seconds

  // Clips that the rows play. Those below the third place land without the effect.
  static constexpr std::string_view UpAnim = "ui_anim_rank_up", DownAnim = "ui_anim_rank_down",
                                    DownWithOutEffectAnim = "ui_anim_rank_down1";
  static constexpr int ItemUpAudio = 98, ItemDownAudio = 99;

  engine::Ref<engine::RectTransform> FloatCellParent;  // above the list, and not moved with it
  FIELDS(FloatCellParent)

  // `getFormerIndex`: where a row stood before; one place higher unless told otherwise.
  void Init(CellAnim up, CellAnim down, std::function<int(int index)> getFormerIndex = {});
  // Shows the old order, with the row that stood at `from` and belongs at `to`, which is less. False when the
  // list gave no cell for it.
  bool PrepareSwitch(int from, int to, std::function<void()> cb = {});
  void Switch();
  void AbortSwitch();  // shows the new order, and calls back
  void OnHide();       // the same, and doesn't
  bool IsOnItsWay() const { return m_switching; }
  Cell* FloatItem() const { return m_floatItem; }
  int GetFormerIndex(int index) const { return m_getFormerIndex ? m_getFormerIndex(index) : index - 1; }

  void OnCreated() override;
  void OnFixed() override;
  void OnDisabled() override { OnHide(); }

 private:
  void OnRefreshItem(int index, Cell* cell);
  engine::Task<> Climb(engine::CancelToken running);
  void Pass(Cell& cell);
  void Finish();
  engine::Node& FloatNode() const;
  engine::Vec3 PlaceOf(int index) const;      // in the world
  float SecondsTo(engine::Vec3 place) const;  // for the floating row

  engine::Ref<GUIInfiniteScrollView> m_scrollView;
  Cell* m_floatItem = nullptr;
  engine::Ref<engine::RectTransform> m_floatRect;
  std::vector<Cell*> m_items;  // copies of rows, where those stood before
  std::vector<engine::Tween> m_tweens;
  float m_scrollSpeed = 0;  // units a second
  CellAnim m_onPlayUpAnim, m_onPlayDownAnim;
  std::function<int(int)> m_getFormerIndex;
  std::function<void()> m_onSwitchEnd;
  int m_from = 0, m_to = 0;  // the old place goes up with each row that was passed
  bool m_switching = false, m_hasSettled = false;
  float m_lastItemPos = 0;  // the free place, into which the next row slides
  engine::CancelSource m_running;
};

}  // namespace ui
