#pragma once
// The strip of home's pages. One swipe turns one page: one that goes half a page, or a quick short one. It
// stops before pages that aren't there yet; a tab may still lead beyond them. Lists inside a page get what is
// dragged along them, and the pager the rest (GUIScrollRect::Parent).
//
// Its content lies in the middle and is as many times as wide as the pager as there are pages.
#include <optional>

#include "engine/motion/Easing.h"
#include "engine/ui/RectTransform.h"
#include "home/HomePages.h"
#include "ui/widgets/lists/GUIScrollRect.h"

namespace home {

class PagerListener {
 public:
  virtual ~PagerListener() = default;
  virtual bool HasPage(EnTabTag tag) const = 0;
  // In pairs: a page that is pulled aside and slides back was never left.
  virtual void OnLeavePage(EnTabTag tag) = 0;   // a turn begins, or home goes
  virtual void OnArrivePage(EnTabTag tag) = 0;  // a turn has ended
  // The strip lies this many pages from its left end, on its way between two pages.
  virtual void OnPagesMoved(float position, EnTabTag from, EnTabTag to) = 0;
};

class GUITabScrollRect : public ui::GUIScrollRect {
 public:
  void InitScroll(PagerListener* listener, EnTabTag first);  // he is there, and nobody is told
  void Leave();                                              // he is on no page any more
  void Jump2Page(EnTabTag tag);                              // turning there
  void Jump2PageRightNow(EnTabTag tag);                      // at once
  void RefreshLayout();                                      // its size has changed
  void SetTabScrollEffective(bool on);                       // off: it can't be swiped
  EnTabTag CurrentPage() const { return m_curTag; }
  EnTabTag TargetPage() const { return m_tarTag; }
  void StandStill() { m_isTurning = m_isHeld = false; }  // wherever it is: nobody listens any more
  bool UIPopSafeSymbol() const { return !m_isTurning && !m_isHeld; }  // it rests
  void TakeListsOf(const engine::Node& page);  // they hand on what is dragged across them

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnScroll(engine::PointerEvent&) override {}  // the wheel turns no pages
  void OnFrame() override;
  void OnDisabled() override;

 private:
  float PageWidth() const;
  float PageAt(const engine::PointerEvent& event) const;  // how far the finger has dragged it
  EnTabTag Neighbour(EnTabTag tag, int way) const;        // itself where there is none
  EnTabTag PageAfterDrag() const;
  void SetPosition(float position);
  void StartTurn(EnTabTag tag, engine::Ease ease);
  void LeavePage();
  void ArriveAt(EnTabTag tag);

  PagerListener* m_listener = nullptr;
  std::optional<EnTabTag> m_arrivedAt;  // until he leaves it
  EnTabTag m_curTag = EnTabTag::enHome, m_tarTag = EnTabTag::enHome;
  float m_position = float(EnTabTag::enHome);  // in pages
  bool m_isTurning = false, m_isHeld = false, m_isSwipeOn = true;
  float m_turnStart = 0, m_turnTime = 0;
  engine::Ease m_turnEase = engine::Ease::InOutCubic;
  EnTabTag m_comingTag = EnTabTag::enHome;  // as the finger caught the strip
  float m_dragStart = 0;                    // its position then
  double m_dragTime = 0;                    // when it began
};

}  // namespace home
