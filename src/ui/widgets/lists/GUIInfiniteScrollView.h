#pragma once
// A list of any length that has cells for what is in sight only: those that scroll out come back further on
// with other data. It stands on the node of its ScrollRect and knows nothing but how many entries there are.
//
//   uiview->List->InitWithIndex(int(players.size()), myRank, [](engine::Node* root) {
//     return GUIManager::Instance().OpenChildUI<UICtrlRankCell>(root);
//   });
//   uiview->List->ScrollToIndex(0, [this] { ShowCrown(); });
//
// When the entries change: ShowAnew. The list runs downwards, or to the right where its ScrollRect only moves sideways.
#include <functional>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollRect.h"
#include "ui/widgets/lists/IInfiniteScrollViewItem.h"

namespace ui {

class GUIInfiniteScrollViewItemAnim;
class GUIRankAnimBehaviour;

enum class ScrollFocusPosition { Top, Center, Bottom };  // where in the view a cell comes to lie

class GUIInfiniteScrollView : public engine::Component {
 public:
  using Cell = IInfiniteScrollViewItem;
  using Callback = std::function<void()>;
  using Creater = std::function<Cell*(engine::Node* root)>;  // makes a cell there
  using KindCreater = std::function<Cell*(int kind, engine::Node* root)>;

  float StartRemainOffset = 0, EndRemainOffset = 0;  // free space before the first cell and after the last
  float EachItemOffset = 0;                          // and after each
  engine::Ref<engine::RectTransform> TopCellParent, BottomCellParent;  // for the pinned cells
  // Places a cell after the one before it, as long as that one really is; off: by the sizes of all before it.
  bool UseStaticOptimize = true;
  FIELDS(StartRemainOffset, EndRemainOffset, EachItemOffset, TopCellParent, BottomCellParent,
         UseStaticOptimize)

  std::function<float(int index)> getItemSize;    // asked in place of measuring a cell
  std::function<bool(int index)> keepItemAlive;   // these cells stay when they are out of sight
  engine::HandlerList<int, Cell*> onRefreshItem;  // after a cell was placed for this index
  engine::Ref<GUIRankAnimBehaviour> RankAnim;     // on the same node; empty when there is none
  engine::Ref<GUIInfiniteScrollViewItemAnim> ItemAnim;

  // --- set up; those with an index jump there ---
  void Init(int dataCount, Creater creater);
  void InitWithIndex(int dataCount, int index, Creater creater,
                     ScrollFocusPosition focusPosition = ScrollFocusPosition::Center);
  void InitWithMulti(int dataCount, KindCreater creater, std::function<int(int index)> indexToType);
  void InitWithMulti(int dataCount, int index, KindCreater creater, std::function<int(int index)> indexToType,
                     const Callback& initCallback = {},
                     ScrollFocusPosition focusPosition = ScrollFocusPosition::Center);
  void RefreshCount(int dataCount) { m_itemDataCount = dataCount; }
  void ShowAnew(int dataCount);  // the entries have changed: the player stays where he has scrolled to
  void StartFromBottom();        // the first entry lies at the bottom, or at the right

  // A copy of one entry's cell that is seen while the entry itself lies beyond that end of the view: the
  // player's own place on a leaderboard.
  void EnableTopCell(const Creater& creater);
  void EnableTopCell(int index, const Creater& creater);
  void RefreshTopCell(int index);
  void EnableBottomCell(const Creater& creater);
  void EnableBottomCell(int index, const Creater& creater);
  void RefreshBottomCell(int index);

  // --- move; `cb` is called when it is there, unless another move comes first. Where nobody waits for it, and no row
  // climbs, it stops under a finger ---
  void JumpToIndex(int index, ScrollFocusPosition focusPosition = ScrollFocusPosition::Center);
  void ScrollToIndex(int index, Callback cb = {}, float time = 1.3f,
                     ScrollFocusPosition focusPosition = ScrollFocusPosition::Center);
  // Its seconds; 0, and no callback, when it is there already.
  float ScrollToIndexIfNeeded(int index, Callback cb = {}, float time = 1.3f,
                              ScrollFocusPosition focusPosition = ScrollFocusPosition::Center);
  void ScrollToDistance(float distance, Callback cb = {}, float time = 1.3f);
  void ScrollToTargetPos(float pos, Callback cb = {}, float time = 1.3f);
  bool IsScrolling() const { return m_scrolling || m_scrollUpdate; }  // by itself

  // --- cells ---
  void RefreshAllItem();       // which cells there are, not what they show: for that, ShowAnew
  float RefreshContentSize();  // the new length
  Cell* RequestItemByIndex(int index, bool addToList = true);  // null when the creater gives none
  void RecycleItem(Cell* item);                                // one that was requested outside the list
  void RecycleAll();
  const std::vector<Cell*>& Items() const { return m_items; }  // by index
  Cell* GetItemByDataIndex(int index) const;                   // null while it is out of sight
  bool IsItemInViewport(int index);                            // the whole of it
  int FirstItemIndexInView() const { return m_firstInView; }
  int LastItemIndexInView() const { return m_lastInView; }
  int ItemDataCount() const { return m_itemDataCount; }

  // The other cells make room for one that came, or close up after one that goes.
  void DoRemoveItemAnimation(Cell& item, float duration = 0.3f, const engine::Curve* curve = nullptr,
                             Callback onComplete = {});
  void FinishAnimation();
  void ForceFinishAnimation();

  // --- measures: a distance counts from the first cell's end, a position is a coordinate in the content ---
  float GetItemSize(int index);
  float MeasureItem(int index);  // fills a spare cell with it: what takes long is asked once, by getItemSize
  float Index2Distance(int index);
  int Distance2Index(float distance);
  float Index2Pos(int index) { return CellSign() * Index2Distance(index); }
  float IndexToScrollPos(int index, ScrollFocusPosition focusPosition);  // the content's own position
  float CurPos() const;
  float ViewSize() const;
  engine::RectTransform& ContentRect() const { return *m_scrollRect->content; }
  engine::RectTransform& ViewPortRect() const { return m_scrollRect->ViewRect(); }
  engine::ScrollRect& ScrollRect() const { return *m_scrollRect; }

  // --- the looks of ranks, the player's own and others ---
  static constexpr engine::Color SelfTxtColor = engine::Color::Hex(0x0B320B);
  using ImageRef = engine::Ref<engine::Image>;
  static std::string_view GetRankIcon(int rank);  // for the first three

  void OnCreated() override { FindScrollRect(); }
  void OnEnabled() override { RefreshAllItem(); }
  void OnFixed() override;
  void OnFrame() override;
  void OnLate() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  ~GUIInfiniteScrollView() override;

  // --- the game doesn't call these yet ---
  std::function<float(Cell&)> getItemSizeForAnim;
  std::function<void()> onAnimationForceFinish;
  // `scrollUpdate` moves the content itself, by the seconds since it began, until it returns true.
  void ScrollByFunc(std::function<bool(float seconds)> scrollUpdate, Callback cb = {});
  void FinishScroll(bool invokeCallback);
  int GetViewRectItemNum();  // as many as fit
  void DoInsertItemAnimation(Cell& item, float duration = 0.3f, const engine::Curve* curve = nullptr,
                             Callback onComplete = {});
  static void SetScoreBoard(bool isSelf, ImageRef l, ImageRef r = {});
  static void SetRankBoard(bool isSelf, ImageRef l, ImageRef r = {});
  static void SetCellBoard(bool isSelf, std::string_view otherBG, ImageRef l, ImageRef r = {});

 private:
  friend class IInfiniteScrollViewItem;
  struct Pinned {
    Cell* cell = nullptr;
    bool isAtTop;
  };
  struct Way {
    int index;
    float from, to;
  };

  void FindScrollRect();
  void OnValueChanged(engine::Vec2);
  void OnTouched();

  // The axis along which it scrolls.
  float Along(engine::Vec2 v) const { return m_isHorizontal ? v.x : v.y; }
  engine::Vec2 OnAxis(float value) const {
    return m_isHorizontal ? engine::Vec2{value, 0} : engine::Vec2{0, value};
  }
  float CellSign() const { return m_isHorizontal == m_useBottomPivot ? -1 : 1; }  // of cells further on
  float LengthOf(const Cell& cell) const;
  float PositionOf(const Cell& cell) const { return Along(cell.Rect()->GetAnchoredPosition()); }
  void ResetAnchor(engine::RectTransform& rectangle) const;
  void MoveContentTo(float pos);
  float ToScrollPos(float distance);  // within the range
  engine::Vec2 MarginsOfView() const;

  int KindOf(int index) const { return m_itemIndexToType ? m_itemIndexToType(index) : 0; }
  Cell* CreateCell(int kind);
  Cell* Adopt(Cell* cell);
  Cell* SpareCell(int kind) const;
  Cell* RequestItem(int index);
  void Place(Cell& cell, float pos);
  void RecycleOutside(int first, int last);
  void FillRange(int first, int last);
  void EnsureKeepAliveItems();
  void Forget(Cell& cell);  // its view is gone

  void EnablePinned(Pinned& pinned, engine::Ref<engine::RectTransform> parent, const Creater& creater);
  void RefreshPinned(Pinned& pinned, int index);
  void ShowPinned(const Pinned& pinned);

  void StepToTarget();
  void CallScrollEnd();
  void DoItemAnimation(Cell& item, float sign, float duration, const engine::Curve* curve,
                       Callback onComplete);

  engine::Ref<engine::ScrollRect> m_scrollRect;
  bool m_isHorizontal = false, m_useBottomPivot = false;
  int m_itemDataCount = 0;
  KindCreater m_itemCreator;
  std::function<int(int)> m_itemIndexToType;  // all of one kind without it
  std::vector<Cell*> m_cells;                 // all that it has
  std::vector<Cell*> m_items, m_pool;         // those in use; and those that are hidden, for the next use
  int m_firstInView = 0, m_lastInView = 0;
  Pinned m_topItem{nullptr, true}, m_bottomItem{nullptr, false};

  bool m_scrolling = false, m_isAwaited = false;
  float m_scrollTarget = 0, m_scrollSpeed = 0;  // units a second
  std::function<bool(float)> m_scrollUpdate;
  float m_scrollTime = 0;
  Callback m_onScrollEnd;

  std::vector<Way> m_ways;  // of the cells that make room
  bool m_isAnimating = false;
  float m_animationTimer = 0, m_animationDuration = 0;
  engine::Curve m_animationCurve;
  Callback m_onAnimationComplete;
};

}  // namespace ui
