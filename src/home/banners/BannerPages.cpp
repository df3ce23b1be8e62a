#include "home/banners/BannerPages.h"

#include "engine/draw/Sheets.h"
#include "engine/loop/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"

namespace home {

void BannerPages::Show(UIViewBuffBanner& view, int count) {
  m_view = &view;
  m_count = count;
  m_areOthersHidden = false;
  view.Scroller->OnPageChanged = [this](int page) { OnPageChanged(page); };
  view.Scroller->OnDragBegin = [this](int) { m_isDragged = true; };
  view.DotContainer.SetActive(count > 1);
  for (size_t i = 0; i < view.DotList.size(); ++i) view.DotList[i]->SetActive(int(i) < count);
  view.Scroller->Init(count);
  view.Scroller->pageTo(0);
}

void BannerPages::OnPageChanged(int page) {
  m_autoTimer = 0;
  if (page < 0 || size_t(page) >= m_view->DotList.size()) return;
  engine::Layout::Settle();
  m_view->ChoosedDot->GetNode().SetPosition(m_view->DotList[size_t(page)]->Position());
  if (std::exchange(m_isDragged, false) && OnTurnedByPlayer) OnTurnedByPlayer(page);
}

void BannerPages::Tick() {
  constexpr float kAutoInterval = 5;
  if (!m_view || m_count < 2) return;
  HideOthers();
  if (!m_autoScrollSwitch) return;
  if (m_view->Scroller->rect->IsDragging()) m_autoTimer = 0;
  m_autoTimer += engine::Time::StepLength();
  if (m_autoTimer >= kAutoInterval) ToCycle();
}

// They pass up to the edges of the screen; at rest no corner of one looks in.
void BannerPages::HideOthers() {
  const bool areHidden = !m_view->Scroller->IsMoving() && !m_view->Scroller->rect->IsDragging();
  if (areHidden == std::exchange(m_areOthersHidden, areHidden)) return;
  const engine::Node& pages = m_view->BuffBannerRoot->GetNode();
  for (int i = 0; i < pages.ChildCount(); ++i) {
    const bool isSeen = !areHidden || i == m_view->Scroller->CurrentPageIndex();
    pages.Child(i)->GetOrAdd<engine::CanvasGroup>()->alpha = isSeen ? 1 : 0;
  }
}

// 0, 1, 2, 1, 0, 1 and on; each once its pictures are here.
void BannerPages::ToCycle() {
  const int page = m_view->Scroller->CurrentPageIndex();
  if (page == 0) m_isClockwise = true;
  if (page == m_count - 1) m_isClockwise = false;
  const int next = page + (m_isClockwise ? 1 : -1);
  if (engine::AreSheetsHere(*m_view->BuffBannerRoot->GetNode().Child(next)))
    m_view->Scroller->StartMove(next);
}

}  // namespace home
