#pragma once
// The board of a merging event as the player sees it. A thing hangs on the finger from the press on, and the
// next one may be taken while the last merge still plays: what lies where was settled before (MergeBoard.h),
// and is only shown here.
//
//   uiview->Board->Build(bakery);
//   uiview->Board->Play(bakery.TapSource());
//
// A region that opens, the board that moves on, and the way through a door wait for each other; all else is shown
// at once.
#include <deque>
#include <map>

#include "activities/merge/MergeClouds.h"
#include "activities/merge/MergeGame.h"
#include "engine/loop/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "ui/core/UIItemBase.h"
#include "ui/popups/UITipsBase.h"

namespace activities {

class UIItemMergeTiled : public ui::UIItemBase {
 public:
  IMAGES(Ground);
};

// A thing that lies there, its mask, and a star when it can be taken.
class UIItemMergeBlock : public ui::UIItemBase {
 public:
  void Setup(const MergeGame& game, const MergeCell& cell);
  void SetMask(const MergeGame& game, int layers);
  void SetTakeable(bool isTakeable);
  void Recycle(float delay = 0) override;
  int Item() const { return m_item; }  // with that of a bubble
  int Mask() const { return m_mask; }
  IMAGES(Icon, MaskImg);
  NODES(Star, BubbleShell);
  TEXTS(CountdownText);  // of the bubble

 private:
  int m_item = 0, m_mask = 0;
  bool m_isTakeable = false;
};

// A cloud by itself: what is seen in it lies above the whole bank, and it lifts with that.
class UIItemMergeCloud : public ui::UIItemBase {
 public:
  void Recycle(float delay = 0) override;
  void Clear();  // of all that is seen in it
  bool IsClear() const;
  void ShowBadge(const std::string& sprite);  // what lifts its region
  void ShowPrize(const std::string& sprite);
  void Tint(engine::Color tint);  // as the bank is there
  void Lift(float delay);         // and is gone
  IMAGES(CloudImg, PrizeImg, PrizeDrift, WantedImg, WantedDrift);
  NODES(Prize, LockBadge);
};

class UIItemMergeBoard : public ui::UIItemBase,
                         public engine::PointerDownHandler,
                         public engine::PointerUpHandler,
                         public engine::DragHandler {
  static constexpr float kPitch = MergeClouds::kPitch;

 public:
  static constexpr float kFlyTime = 0.42f;  // seconds, of a thing to its place
  void Build(MergeGame& game);
  void Clear();
  void Stop();  // what moves; it stays as it is to be seen
  void Play(MergeSteps steps);
  void PlayEffect(const char* name, engine::Vec3 world);  // over everything
  bool IsBusy() const { return m_isPlaying; }             // a region opens, or the board moves on
  bool IsHolding() const { return m_held >= 0; }
  UIItemMergeBlock* BlockAt(int cell) const;       // null for an empty one
  engine::RectTransform* PlaceOf(int cell) const;  // null for one that isn't shown
  engine::Vec3 WorldOf(int cell) const;
  engine::Node* Badge() const;  // of the region that opens next, or the door
  float CellSize() const { return kPitch * BlockLayer->GetNode().WorldScale().x; }  // in the world

  // --- what the page says ---
  std::function<void(const MergeStep&)> OnStep;             // as it is shown
  std::function<bool(int from, int to)> IsAllowed;          // while it explains something; to -1: to take it
  std::function<engine::Task<>(int region)> BeforeOpening;  // a key flies to its badge
  std::function<void(int cell, engine::Vec3 at)> OnDroppedOutside;
  std::function<void()> OnNothingToMerge;           // the player has waited for a hint
  std::function<void(int cell)> OnTouched;          // a bubble is chosen, or (-1) nothing
  engine::Ref<engine::Node> Source, WaitingButton;  // from where things come, and where they wait
  engine::Ref<engine::Node> Animal;                 // that eats
  bool CanHint = true;

  void Recycle(float delay = 0) override;
  void OnFrame() override;
  void OnDisabled() override { LetGo(); }
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  PARTS(engine::RectTransform, Scroll, TiledLayer, BlockLayer, CloudLayer, TopLayer);
  PARTS(MergeClouds, Clouds);
  NODES(Marker);  // under the thing that is dragged

 private:
  engine::Vec3 PositionOf(int cell) const;  // in the layers
  int CellUnder(engine::Vec3 world) const;  // -1: none
  engine::Vec3 PointerPlace() const;
  void Lay();  // as it is kept
  void DropAll();
  void AddRow(int row);
  UIItemMergeBlock* AddBlock(const MergeCell& cell);
  void DropBlock(int cell, bool isShrinking);
  void RefreshStars();
  void Sync();        // what is seen is what is kept
  void ShowClouds();  // over m_clouded
  void ShowPrizes(const std::vector<MergeCell>& cells);
  UIItemMergeCloud* CloudAt(int cell);  // made if there is none
  void DriftClouds();
  void SyncOnceFree();

  bool IsOpenToSee(int cell) const;
  void ShowStep(const MergeStep& step);
  void Settle(UIItemMergeBlock& block, int cell);
  void Pop(int cell, int item);
  void FlyIn(const MergeStep& step);
  void FlyToButton(const MergeStep& step);
  void FlyAway(UIItemMergeBlock& block, engine::Node& target);
  engine::Node* TakerOf(const MergeItem* item) const;  // to whom it flies; null: it vanishes where it lies
  engine::Task<> PlayWaiting(engine::CancelToken shown);
  engine::Task<> OpenRegion(int region, engine::CancelToken shown);
  engine::Task<> MoveRows(int rows, engine::CancelToken shown);
  engine::Task<> OpenMap(MergeStep opened, engine::CancelToken shown);

  void LetGo();
  void LightTwins(int held);  // which the thing there could be pushed onto; -1: they are dark again
  void SwellTwin(int twin, bool isOver);
  int PlaceUnder(engine::Vec3 world, int from) const;  // where the thing from there would go; -1: nowhere
  void Drop(int from, bool isCancelled);               // where it hangs now
  void TellWhyItStays(int touched) const;
  void TellWhatItIsFor(int touched) const;
  ui::EArrowDirection ArrowAt(int cell) const;
  void TryHint();
  void StopHint();

  MergeGame* m_game = nullptr;
  std::map<int, engine::Ref<UIItemMergeTiled>> m_tileds;
  std::map<int, engine::Ref<UIItemMergeBlock>> m_blocks;
  std::map<int, int> m_clouded;                           // what lies under clouds, and its region
  std::map<int, engine::Ref<UIItemMergeCloud>> m_clouds;  // those of them in which something is seen
  std::deque<MergeStep> m_waiting;
  engine::CancelSource m_playing;  // of the large steps; the board may be built anew
  bool m_isPlaying = false;
  bool m_isBehind = false;   // all was shown, but something was held: Sync is still to come
  bool m_isLeaving = false;  // what is seen isn't kept any more: another map lies there
  MergeGeometry m_shape;
  int m_firstRow = 0;  // that is seen

  int m_held = -1;                                // the cell that the thing on the finger comes from
  int m_touched = -1;                             // or one that was pressed and can't be taken up
  std::vector<int> m_twins;                       // of the thing on the finger
  int m_over = -1;                                // the one of them that it hangs over
  const engine::PointerEvent* m_event = nullptr;  // from press to release
  engine::Vec3 m_offset;                          // from the finger to the thing; it closes up quickly
  float m_idle = 0;                               // seconds
  float m_untouched = 0;                          // seconds
  float m_wind = 0, m_driftTime = 0;              // of the clouds
  int m_flying = 0;                               // things that come one after the other
  std::pair<int, int> m_hint{-1, -1};
};

}  // namespace activities
