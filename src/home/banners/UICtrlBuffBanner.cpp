#include "home/banners/UICtrlBuffBanner.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "ui/widgets/lists/GUIScrollRect.h"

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

void UICtrlBuffBanner::InitCtrl() {
  for (const ActBanner* banner : m_data.banners) {
    engine::Guarded("banner", [&] {
      auto* page = banner->Open(&uiview->BuffBannerRoot->GetNode());
      if (page) m_pages.push_back({banner->Type, page});
    });
  }
  for (ui::GUIScrollRect* list : uiview->BuffBannerRoot->GetNode().AllInChildren<ui::GUIScrollRect>(true))
    list->SetParentGUIScrollRect(dynamic_cast<ui::GUIScrollRect*>(uiview->Scroller->rect.Get()));
  uiview->AdapterRoot->SetAnchoredPosition({});
  m_turns.Show(*uiview, int(m_pages.size()));
}

// Where it has no room, nobody sees or hears it: what has changed is shown another time.
void UICtrlBuffBanner::OnWindowOpened() {
  if (!uiview->GetNode().IsActiveInHierarchy()) return;
  for (const Page& page : std::vector(m_pages)) {
    if (page.banner) page.banner->OnParentOpenAnimationEnd();
  }
}

void UICtrlBuffBanner::HideBanner(ActBannerType type) {
  const auto page = std::ranges::find(m_pages, type, &Page::type);
  if (page == m_pages.end()) return;
  if (page->banner) page->banner->DestroyImmediately();
  m_pages.erase(page);
  m_turns.Show(*uiview, int(m_pages.size()));
}

}  // namespace home
