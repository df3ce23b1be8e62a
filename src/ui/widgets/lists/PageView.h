#pragma once
// Turns a ScrollRect that moves sideways into pages: it always comes to rest on one. It stands on the node of
// that ScrollRect; each child of the content is a page, as wide as the view.
//
//   pages->Init(int(albums.size()));
//   pages->OnPageChanged = [this](int page) { dots->Show(page); };
//
// In loop mode the content has three pages, of which the middle one is seen; after each turn the owner fills
// all three anew, in OnLoopPageChanged.
#include <functional>
#include <vector>

#include "engine/ui/ScrollRect.h"

namespace ui {

class PageView : public engine::Component,
                 public engine::DragHandler,
                 public engine::PointerDownHandler,
                 public engine::PointerUpHandler {
 public:
  using PageChange = std::function<void(int page)>;

  engine::Ref<engine::ScrollRect> rect;
  bool isLoop = false;
  float smooting = 1;        // seconds that a turn takes
  float sensitivity = 0.3f;  // how far a slow drag would glide on, against its way
  FIELDS(rect, isLoop, smooting, sensitivity)

  PageChange OnPageChanged, OnLoopPageChanged, OnDragBegin;
  std::function<void(engine::PointerEvent&)> OnPageClick;

  void Init(int pageCount);  // how many there are in loop mode; otherwise the content says it
  void pageTo(int index, bool isForce = true);  // at once, or turning there
  void NextPage(int index);                     // the one after it; nothing while a page turns
  void LastPage(int index);                     // the one before it
  void StartMove(int index);
  void SetPageIndex(int index);  // tells so, without moving
  void LoopPageTo(int index);
  void Reset();
  // A short touch there calls this, and turns no page.
  void AddBtnRect(engine::Ref<engine::RectTransform> area, std::function<void()> action);
  bool IsMoving() const { return !m_stopMove && !m_isDrag; }
  int CurrentPageIndex() const { return m_currentPageIndex; }

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnPointerDown(engine::PointerEvent&) override {}
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnFrame() override;

 private:
  struct TapArea {
    engine::Ref<engine::RectTransform> area;
    std::function<void()> action;
  };
  int LastIndex() const { return int(m_posList.size()) - 1; }
  float Position() const { return rect->NormalizedPosition().x; }
  void SetPosition(float position);
  void Turn(int from, int by);
  void Swipe();
  void Settle();
  bool TapAt(const engine::PointerEvent& event) const;

  std::vector<float> m_posList;  // where each page lies, from 0 to 1
  int m_currentPageIndex = -1;
  int m_pageCount = 0, m_pageIndex = 0;  // in loop mode
  bool m_stopMove = true, m_isDrag = false;
  float m_startHorizontal = 0, m_targethorizontal = 0, m_startTime = 0;  // of the turn
  float m_startDragHorizontal = 0;
  double m_dragTime = 0;  // when it began
  std::vector<TapArea> m_tapAreas;
};

}  // namespace ui
