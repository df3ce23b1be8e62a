#include "home/banners/UICtrlBuffBanner.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/loop/Time.h"
#include "engine/ui/Layout.h"
#include "ui/core/UIEvents.h"
#include "ui/core/UIServices.h"

namespace home {
namespace {

using level::PopPositionType;

class BannerPanel final : public level::EventPanel {
 public:
  BannerPanel(engine::Node& place, PopPositionType position) : m_place(&place), m_position(position) {
    Refresh();
  }
  ~BannerPanel() override {
    if (m_window) m_window->DestroyImmediately();
  }
  engine::Node* Root() override { return m_window ? &m_window->View()->GetNode() : nullptr; }
  void OnWindowOpened() override {
    if (m_window) m_window->OnWindowOpened();
  }
  // The events may be others than the last time.
  bool Refresh() override {
    auto banners = ActBannerManager::GetBannerShowLst(m_position);
    if (m_window && !m_window->Shows(banners)) m_window->DestroyImmediately();
    if (!m_window && !banners.empty() && m_place) {
      m_window = UICtrlBuffBanner::OpenChildUI(m_place.Get(), {std::move(banners)});
    }
    return bool(m_window);
  }

 private:
  engine::Ref<engine::Node> m_place;
  const PopPositionType m_position;
  engine::Ref<UICtrlBuffBanner> m_window;
};

}  // namespace

level::EventPanelPtr UICtrlBuffBanner::Open(engine::Node& place, PopPositionType position) {
  auto panel = std::make_unique<BannerPanel>(place, position);
  return panel->Root() ? std::move(panel) : nullptr;
}

void UICtrlBuffBanner::RegisterEvent() {
  AddEvent(ui::event::OnBannerReady, engine::On<&UICtrlBuffBanner::BannerAdapter>(this));
  uiview->Scroller->OnPageChanged = [this](int page) { OnPageChanged(page); };
}

void UICtrlBuffBanner::InitCtrl() {
  for (const ActBanner* banner : m_data.banners) {
    engine::Guarded("banner", [&] {
      auto* page = banner->Open(&uiview->BuffBannerRoot->GetNode());
      if (page) m_pages.push_back({banner->Type, page});
    });
  }
  BannerAdapter();
  ShowDots();
}

// Above the advert, or the phone's own bar.
void UICtrlBuffBanner::BannerAdapter() {
  constexpr float kAboveAdvert = 200;
  uiview->AdapterRoot->SetAnchoredPosition({0, ui::UIServices::Current().IsBannerShown() ? kAboveAdvert : 0});
}

void UICtrlBuffBanner::OnWindowOpened() {
  for (const Page& page : std::vector(m_pages)) {
    if (page.banner) page.banner->OnParentOpenAnimationEnd();
  }
}

void UICtrlBuffBanner::HideBanner(ActBannerType type) {
  const auto page = std::ranges::find(m_pages, type, &Page::type);
  if (page == m_pages.end()) return;
  if (page->banner) page->banner->DestroyImmediately();
  m_pages.erase(page);
  ShowDots();
}

// ---------------------------------------------------------------- pages

void UICtrlBuffBanner::ShowDots() {
  const size_t count = m_pages.size();
  uiview->DotContainer.SetActive(count > 1);
  for (size_t i = 0; i < uiview->DotList.size(); ++i) uiview->DotList[i]->SetActive(i < count);
  uiview->Scroller->Init(int(count));
  uiview->Scroller->pageTo(0);
}

void UICtrlBuffBanner::OnPageChanged(int page) {
  m_autoTimer = 0;
  if (page < 0 || size_t(page) >= uiview->DotList.size()) return;
  engine::Layout::Settle();
  uiview->ChoosedDot->GetNode().SetPosition(uiview->DotList[size_t(page)]->Position());
}

void UICtrlBuffBanner::Tick() {
  constexpr float kAutoInterval = 5;
  if (!m_autoScrollSwitch || m_pages.size() < 2) return;
  if (uiview->Scroller->rect->IsDragging()) m_autoTimer = 0;
  m_autoTimer += engine::Time::StepLength();
  if (m_autoTimer >= kAutoInterval) ToCycle();
}

// 0, 1, 2, 1, 0, 1 and on.
void UICtrlBuffBanner::ToCycle() {
  const int page = uiview->Scroller->CurrentPageIndex();
  if (page == 0) m_isClockwise = true;
  if (page == int(m_pages.size()) - 1) m_isClockwise = false;
  uiview->Scroller->StartMove(page + (m_isClockwise ? 1 : -1));
}

}  // namespace home
