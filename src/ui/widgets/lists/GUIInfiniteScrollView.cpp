/*
 * Shows a long list with few cells by turning the scrolled distance into a first and last index,
 * hiding the cells outside that range and using them again for the entries that came in. Scroll
 * events and OnEnabled lead to RefreshAllItem, which does this. A cell in use stands in m_items
 * and a hidden one in m_pool, while m_cells also holds the pinned copies, which scrolling doesn't
 * recycle. Sizes may be measured by filling a pooled cell, so asking for a distance can create and
 * refill cells. A creater must be set before anything appears.
 */
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/utils/Objects.h"

namespace ui {

using engine::RectTransform;
using engine::Vec2;

// Cell and list hold bare pointers to each other, so whichever goes first cuts the tie: the cell
// through Forget, the list by clearing m_list in its own destructor.
IInfiniteScrollViewItem::~IInfiniteScrollViewItem() {
  if (m_list) m_list->Forget(*this);
}

GUIInfiniteScrollView::~GUIInfiniteScrollView() {
  for (Cell* cell : m_cells) cell->m_list = nullptr;
}

// Runs from the cell's base destructor, when the derived part is already gone, so it may compare
// addresses but must not call into the cell.
void GUIInfiniteScrollView::Forget(Cell& cell) {
  for (auto* cells : {&m_cells, &m_items, &m_pool}) std::erase(*cells, &cell);
  for (Pinned* pinned : {&m_topItem, &m_bottomItem}) {
    if (pinned->cell == &cell) pinned->cell = nullptr;
  }
}

void GUIInfiniteScrollView::OnDestroyed() {
  for (Cell* cell : m_cells) engine::Guarded("OnDestroy of a cell", [&] { cell->OnDestroy(); });
}

// ---------------------------------------------------------------- set up

// Code may use a list in a part of its window that was never shown.
void GUIInfiniteScrollView::FindScrollRect() {
  // Several set-up methods come through here; returning early keeps the two handlers from being
  // added twice.
  if (m_scrollRect) return;
  m_scrollRect = GetNode().Get<engine::ScrollRect>();
  if (!m_scrollRect || !m_scrollRect->content) return;
  // Must be settled before ResetAnchor, which chooses the edge by it.
  m_isHorizontal = m_scrollRect->horizontal && !m_scrollRect->vertical;
  ResetAnchor(ContentRect());
  m_scrollRect->Scrolled.Add(engine::On<&GUIInfiniteScrollView::OnValueChanged>(this));
  m_scrollRect->Touched.Add(engine::On<&GUIInfiniteScrollView::OnTouched>(this));
}

void GUIInfiniteScrollView::OnValueChanged(Vec2) {
  RefreshAllItem();
  ShowPinned(m_topItem);
  ShowPinned(m_bottomItem);
}

// Belongs before the first cell is made: Adopt anchors a cell once, by the flag as it stands then,
// and only the content is anchored anew here.
void GUIInfiniteScrollView::StartFromBottom() {
  FindScrollRect();
  m_useBottomPivot = true;
  ResetAnchor(ContentRect());
}

// Ties pivot and anchors to the edge where the list starts, so that position 0 is that edge and
// distances can serve as coordinates. The size is read first and written back because it depends
// on the anchors.
void GUIInfiniteScrollView::ResetAnchor(RectTransform& rectangle) const {
  const Vec2 size = rectangle.Size();
  const Vec2 start = m_isHorizontal ? Vec2{m_useBottomPivot ? 1.0f : 0.0f, 0.5f}
                                    : Vec2{0.5f, m_useBottomPivot ? 0.0f : 1.0f};
  rectangle.SetPivot(start);
  rectangle.SetAnchors(start);
  rectangle.SetSize(size);
  rectangle.SetAnchoredPosition({});
}

void GUIInfiniteScrollView::InitWithMulti(int dataCount, KindCreater creater,
                                          std::function<int(int)> indexToType) {
  // Only stores what it is given: cells in use keep their old data, and the content keeps its
  // length.
  FindScrollRect();
  m_itemCreator = std::move(creater);
  m_itemIndexToType = std::move(indexToType);
  m_itemDataCount = dataCount;
}

void GUIInfiniteScrollView::Init(int dataCount, Creater creater) {
  // Hands the present index-to-type function back in, so a plain Init keeps one that was set
  // earlier; the creater just isn't told the kind.
  InitWithMulti(
      dataCount, [creater = std::move(creater)](int, engine::Node* root) { return creater(root); },
      m_itemIndexToType);
}

void GUIInfiniteScrollView::InitWithIndex(int dataCount, int index, Creater creater,
                                          ScrollFocusPosition focusPosition) {
  Init(dataCount, std::move(creater));
  JumpToIndex(index, focusPosition);
}

void GUIInfiniteScrollView::InitWithMulti(int dataCount, int index, KindCreater creater,
                                          std::function<int(int)> indexToType, const Callback& initCallback,
                                          ScrollFocusPosition focusPosition) {
  InitWithMulti(dataCount, std::move(creater), std::move(indexToType));
  JumpToIndex(index, focusPosition);
  if (initCallback) initCallback();
}

// ---------------------------------------------------------------- measures

float GUIInfiniteScrollView::LengthOf(const Cell& cell) const {
  const RectTransform* rectangle = cell.Rect();
  return rectangle ? Along(rectangle->Size()) : 0;
}

float GUIInfiniteScrollView::GetItemSize(int index) {
  return getItemSize ? getItemSize(index) : MeasureItem(index);
}

// Borrows a spare cell of the right kind without taking it out of the pool, so whatever that cell
// showed is overwritten. Gives 0 when no cell can be made.
float GUIInfiniteScrollView::MeasureItem(int index) {
  const int kind = KindOf(index);
  Cell* cell = SpareCell(kind);
  if (!cell) {
    cell = CreateCell(kind);
    if (!cell) return 0;
    // Goes straight into the pool, so measuring a hundred entries of one kind makes one cell and
    // not a hundred.
    RecycleItem(cell);
  }
  cell->RefreshSize(index);
  return LengthOf(*cell);
}

// Sums the sizes of all entries before this one, so the cost grows with the index. With a start
// offset of 10, sizes of 100 and 5 after each, index 2 lies at 10 + 105 + 105 = 220. An index
// beyond the count gives the end of the last entry, its offset included.
float GUIInfiniteScrollView::Index2Distance(int index) {
  float distance = StartRemainOffset;
  for (int i = 0, end = std::min(index, m_itemDataCount); i < end; ++i) {
    distance += GetItemSize(i) + EachItemOffset;
  }
  return distance;
}

// The free space after a cell counts as part of it: with the same numbers 115 still gives 0 and
// 116 gives 1. A distance before the start gives 0, one past the end the last index, and an empty
// list -1.
int GUIInfiniteScrollView::Distance2Index(float distance) {
  float sum = StartRemainOffset;
  for (int i = 0; i < m_itemDataCount; ++i) {
    sum += GetItemSize(i) + EachItemOffset;
    if (distance <= sum) return i;
  }
  return m_itemDataCount - 1;
}

float GUIInfiniteScrollView::RefreshContentSize() {
  const float length = Index2Distance(m_itemDataCount) + EndRemainOffset;
  if (m_scrollRect && m_scrollRect->content) {
    const Vec2 size = ContentRect().Size();
    ContentRect().SetSize(m_isHorizontal ? Vec2{length, size.y} : Vec2{size.x, length});
  }
  return length;
}

// Unless that lies beyond the last entry now.
void GUIInfiniteScrollView::ShowAnew(int dataCount) {
  // Every cell goes back first, because RefreshAllItem leaves a cell alone that already stands for
  // an index in range; only a newly requested one is filled with data.
  RecycleAll();
  RefreshCount(dataCount);
  // The largest float asks for the furthest position there is. Absolute values are compared
  // because the sign of a position depends on the direction of the list.
  const float pos = CurPos(), end = ToScrollPos(std::numeric_limits<float>::max());
  if (std::abs(pos) > std::abs(end)) MoveContentTo(end);
  RefreshAllItem();
}

float GUIInfiniteScrollView::CurPos() const { return Along(ContentRect().GetAnchoredPosition()); }
float GUIInfiniteScrollView::ViewSize() const { return Along(ViewPortRect().Size()); }

int GUIInfiniteScrollView::GetViewRectItemNum() {
  const float size = GetItemSize(0);
  return size > 0 ? int(ViewSize() / size) : 0;
}

// What the ScrollRect has beyond its view, before and after it: rows are seen there too, below a header that
// one looks through.
Vec2 GUIInfiniteScrollView::MarginsOfView() const {
  const RectTransform& view = ViewPortRect();
  // The sums below add the view's local position to its corner, which gives the list's own
  // coordinates only for a direct child.
  if (view.GetNode().Parent() != &GetNode()) return {};
  const engine::Rect& whole = RectTransform::Of(GetNode())->LocalRect();
  const Vec2 corner = view.GetNode().LocalPosition().XY() + view.LocalRect().Min();
  const float low = std::max(0.0f, Along(corner - whole.Min()));
  const float high = std::max(0.0f, Along(whole.Max() - corner - view.Size()));
  // Low is the bottom or left side, so a list running downwards has its margin before the view in
  // high. If the whole spans -300 to 300 and the view -300 to 200, the result is {100, 0}.
  return CellSign() > 0 ? Vec2{low, high} : Vec2{high, low};
}

bool GUIInfiniteScrollView::IsItemInViewport(int index) {
  const Cell* cell = GetItemByDataIndex(index);
  if (!cell || !cell->Rect()) return false;
  // Turns the content's position into a distance that grows as one scrolls on, whatever the
  // direction. Scrolled by 150 with a view of 200, an entry from 200 to 300 is wholly inside;
  // scrolled by 210 it isn't.
  const float scrolled = -CellSign() * CurPos(), start = Index2Distance(index);
  return scrolled <= start && start + LengthOf(*cell) <= scrolled + ViewSize();
}

// ---------------------------------------------------------------- cells

GUIInfiniteScrollView::Cell* GUIInfiniteScrollView::Adopt(Cell* cell) {
  if (!cell || !cell->Rect()) return nullptr;
  // From here on the cell's destructor reports to this list.
  cell->m_list = this;
  m_cells.push_back(cell);
  ResetAnchor(*cell->Rect());
  return cell;
}

GUIInfiniteScrollView::Cell* GUIInfiniteScrollView::CreateCell(int kind) {
  if (!m_itemCreator || !m_scrollRect || !m_scrollRect->content) return nullptr;
  Cell* cell = Adopt(m_itemCreator(kind, &ContentRect().GetNode()));
  // SpareCell matches by this, so a cell is used again only for entries of the kind it was made
  // for.
  if (cell) cell->ItemType = kind;
  return cell;
}

GUIInfiniteScrollView::Cell* GUIInfiniteScrollView::SpareCell(int kind) const {
  const auto fits = [kind](const Cell* cell) { return cell->ItemType == kind && cell->Rect(); };
  // Searched from the back: the cell that was hidden last is used first.
  const auto found = std::find_if(m_pool.rbegin(), m_pool.rend(), fits);
  return found == m_pool.rend() ? nullptr : *found;
}

GUIInfiniteScrollView::Cell* GUIInfiniteScrollView::RequestItem(int index) {
  const int kind = KindOf(index);
  Cell* cell = SpareCell(kind);
  if (cell) {
    std::erase(m_pool, cell);
    cell->Rect()->GetNode().SetActive(true);
  } else {
    cell = CreateCell(kind);
  }
  // Later lookups go by the cell's Index, so it has to stand at this index once Refresh is done.
  if (cell) engine::Guarded("a list's cell", [&] { cell->Refresh(index); });
  return cell;
}

GUIInfiniteScrollView::Cell* GUIInfiniteScrollView::RequestItemByIndex(int index, bool addToList) {
  Cell* cell = RequestItem(index);
  // A cell that isn't added stands in neither m_items nor m_pool, so scrolling leaves it alone
  // until the caller hands it to RecycleItem.
  if (cell && addToList) m_items.push_back(cell);
  return cell;
}

// Doesn't take the cell out of m_items: callers do that first, or it would count as in use and
// spare at once.
void GUIInfiniteScrollView::RecycleItem(Cell* item) {
  if (!item || !item->Rect()) return;
  item->Rect()->GetNode().SetActive(false);
  m_pool.push_back(item);
}

void GUIInfiniteScrollView::RecycleAll() {
  // The list is emptied before the first cell is hidden, so code that runs on hiding finds none of
  // them still in use.
  for (Cell* cell : std::exchange(m_items, {})) RecycleItem(cell);
}

GUIInfiniteScrollView::Cell* GUIInfiniteScrollView::GetItemByDataIndex(int index) const {
  const auto found = std::find_if(m_items.begin(), m_items.end(),
                                  [index](const Cell* cell) { return cell->Index == index && cell->Rect(); });
  return found == m_items.end() ? nullptr : *found;
}

void GUIInfiniteScrollView::Place(Cell& cell, float pos) { cell.Rect()->SetAnchoredPosition(OnAxis(pos)); }

void GUIInfiniteScrollView::RefreshAllItem() {
  if (!m_itemCreator || !m_scrollRect || !m_scrollRect->content || m_itemDataCount < 1) return;
  const Vec2 margins = MarginsOfView();
  // Pulled back beyond the start counts as not scrolled. Scrolled by 300 with margins {100, 0} and
  // a view of 500, cells are wanted from 200 to 800; the margin is added again below to get back
  // to the view's own start.
  const float start = std::max(0.0f, -CellSign() * CurPos()) - margins.x;
  const int first = Distance2Index(start);
  const int last = Distance2Index(start + margins.x + ViewSize() + margins.y);
  // Recycling comes before filling, so that the cells which just left serve the entries which just
  // came in.
  RecycleOutside(first, last);
  FillRange(first, last);
  EnsureKeepAliveItems();
  // New cells were appended at the end; the loop below, which takes the first and last match,
  // needs them by index.
  std::sort(m_items.begin(), m_items.end(), [](const Cell* a, const Cell* b) { return a->Index < b->Index; });
  m_firstInView = m_lastInView = 0;
  bool isFirst = true;
  for (const Cell* cell : m_items) {
    // Cells that are merely kept alive out of sight don't count as in view.
    if (cell->Index < first || cell->Index > last) continue;
    if (std::exchange(isFirst, false)) m_firstInView = cell->Index;
    m_lastInView = cell->Index;
  }
}

void GUIInfiniteScrollView::RecycleOutside(int first, int last) {
  const auto goes = [&](const Cell* cell) {
    // A cell that has lost its rectangle leaves m_items here, and RecycleItem then keeps it out of
    // the pool.
    if (!cell->Rect()) return true;
    return (cell->Index < first || cell->Index > last) && !(keepItemAlive && keepItemAlive(cell->Index));
  };
  const auto end = std::stable_partition(m_items.begin(), m_items.end(), std::not_fn(goes));
  const std::vector<Cell*> gone(end, m_items.end());
  m_items.erase(end, m_items.end());
  for (Cell* cell : gone) RecycleItem(cell);
}

void GUIInfiniteScrollView::FillRange(int first, int last) {
  const Cell* previous = nullptr;
  for (int index = first; index <= last; ++index) {
    Cell* cell = GetItemByDataIndex(index);
    if (!cell && (cell = RequestItemByIndex(index))) {
      // After a cell at -200 with length 100 and an offset of 5, the next in a downward list goes
      // to -305, without summing all entries before it. When scrolling back, the first new cell
      // has no previous one and is placed by Index2Pos. Cells already there aren't moved.
      const bool followsPrevious = previous && UseStaticOptimize;
      Place(*cell, followsPrevious
                       ? PositionOf(*previous) + CellSign() * (LengthOf(*previous) + EachItemOffset)
                       : Index2Pos(index));
      onRefreshItem.Notify("onRefreshItem", index, cell);
    }
    if (cell) previous = cell;
  }
}

void GUIInfiniteScrollView::EnsureKeepAliveItems() {
  if (!keepItemAlive) return;
  // Asks about every entry on each refresh, so keepItemAlive should be quick.
  for (int index = 0; index < m_itemDataCount; ++index) {
    if (!keepItemAlive(index)) continue;
    Cell* cell = GetItemByDataIndex(index);
    if (!cell) cell = RequestItemByIndex(index);
    if (!cell) continue;
    Place(*cell, Index2Pos(index));
    cell->Rect()->GetNode().SetActive(true);
  }
}

// ---------------------------------------------------------------- pinned cells

void GUIInfiniteScrollView::EnablePinned(Pinned& pinned, engine::Ref<RectTransform> parent,
                                         const Creater& creater) {
  FindScrollRect();
  if (pinned.cell || !parent) return;
  // Adopt enters the copy in m_cells only, which keeps it out of recycling. It stays hidden until
  // RefreshPinned gives it an entry, and a second call keeps the first cell.
  pinned.cell = Adopt(creater(&parent->GetNode()));
  if (pinned.cell) pinned.cell->Rect()->GetNode().SetActive(false);
}

void GUIInfiniteScrollView::RefreshPinned(Pinned& pinned, int index) {
  if (!pinned.cell) return;
  pinned.cell->Refresh(index);
  ShowPinned(pinned);
}

void GUIInfiniteScrollView::ShowPinned(const Pinned& pinned) {
  const RectTransform* rectangle = pinned.cell ? pinned.cell->Rect() : nullptr;
  if (!rectangle) return;
  const int index = pinned.cell->Index;
  const engine::Node* parent = rectangle->GetNode().Parent();
  // How far the entry's start lies from the pinned cell's parent, in world coordinates. In a
  // vertical list with the top parent at 800, an entry at 950 gives 150: it lies above, so the top
  // copy is shown; at 700 it is hidden.
  const float way =
      Along(ContentRect().GetNode().ToWorld(OnAxis(Index2Pos(index))).XY()) - Along(parent->Position().XY());
  // Down and to the right are onwards.
  const bool isAfter = m_isHorizontal ? way > 0 : way < 0, isBefore = m_isHorizontal ? way < 0 : way > 0;
  const bool isInList = index >= 0 && index < m_itemDataCount;
  rectangle->GetNode().SetActive(isInList && (pinned.isAtTop ? isBefore : isAfter));
}

void GUIInfiniteScrollView::EnableTopCell(const Creater& creater) {
  EnablePinned(m_topItem, TopCellParent, creater);
}
void GUIInfiniteScrollView::EnableTopCell(int index, const Creater& creater) {
  EnableTopCell(creater);
  RefreshTopCell(index);
}
void GUIInfiniteScrollView::RefreshTopCell(int index) { RefreshPinned(m_topItem, index); }
void GUIInfiniteScrollView::EnableBottomCell(const Creater& creater) {
  EnablePinned(m_bottomItem, BottomCellParent, creater);
}
void GUIInfiniteScrollView::EnableBottomCell(int index, const Creater& creater) {
  EnableBottomCell(creater);
  RefreshBottomCell(index);
}
void GUIInfiniteScrollView::RefreshBottomCell(int index) { RefreshPinned(m_bottomItem, index); }

bool IInfiniteScrollViewItem::LeadsToItsEntry() {
  // Only a pinned copy scrolls to its entry; an ordinary cell gets false and nothing moves.
  if (!m_list || (m_list->m_topItem.cell != this && m_list->m_bottomItem.cell != this)) return false;
  m_list->ScrollToIndex(Index);
  return true;
}

// ---------------------------------------------------------------- looks

static void SetBoth(std::string_view sprite, engine::Ref<engine::Image> l, engine::Ref<engine::Image> r) {
  core::Utils::SetSprite(l, sprite);
  core::Utils::SetSprite(r, sprite);
}

void GUIInfiniteScrollView::SetScoreBoard(bool isSelf, ImageRef l, ImageRef r) {
  SetBoth(isSelf ? "ui_listcellcommon_data_green_bg" : "ui_listcellcommon_data_brown_bg", l, r);
}
void GUIInfiniteScrollView::SetRankBoard(bool isSelf, ImageRef l, ImageRef r) {
  SetBoth(isSelf ? "ui_listcellcommon_rank_green_bg" : "ui_listcellcommon_rank_brown_bg", l, r);
}
void GUIInfiniteScrollView::SetCellBoard(bool isSelf, std::string_view otherBG, ImageRef l, ImageRef r) {
  SetBoth(isSelf ? "ui_listcellcommon_teamlist_green_bg" : otherBG, l, r);
}

std::string_view GUIInfiniteScrollView::GetRankIcon(int rank) {
  // Any rank but 1 and 2 ends at the third icon, 4 and 0 included, so callers must ask for the
  // first three only.
  return rank == 1   ? "ui_listcellcommon_rank_first"
         : rank == 2 ? "ui_listcellcommon_rank_second"
                     : "ui_listcellcommon_rank_third";
}

}  // namespace ui
