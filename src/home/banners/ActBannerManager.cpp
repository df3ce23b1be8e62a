#include "home/banners/ActBannerManager.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/base/Guard.h"
#include "engine/ui/Image.h"
#include "level/windows/LevelKind.h"

namespace home {
namespace {

using level::PopPositionType;

struct BannerPlace {
  bool isShown;
  int order;
};

BannerPlace BannerPlaceOf(const BuffBannerTableData& row, PopPositionType position) {
  switch (position) {
    case PopPositionType::Main:
      return {row.PosMain == 1, row.PosMainOrder};
    case PopPositionType::Win:
      return {row.PosWin == 1, row.PosWinOrder};
    case PopPositionType::Fail:
      return {row.PosFail == 1, row.PosFailOrder};
    default:
      return {false, 0};
  }
}

// An event that fails to answer has no banner; the others still do.
bool Answer(const std::function<bool()>& ask) {
  bool answer = false;
  if (ask) engine::Guarded("banner", [&] { answer = ask(); });
  return answer;
}

}  // namespace

const ActBannerList& ActBannerList::All() {
  static const ActBannerList all = [] {
    ActBannerList list;
    core::Registration<ActBannerList>::FillAll(list);
    return list;
  }();
  return all;
}

const ActBanner* ActBannerList::Find(ActBannerType type) const {
  const auto at = std::ranges::find(m_banners, type, &ActBanner::Type);
  return at == m_banners.end() ? nullptr : &*at;
}

std::vector<const ActBanner*> ActBannerManager::GetBannerShowLst(PopPositionType position) {
  std::vector<const BuffBannerTableData*> rows;
  for (const BuffBannerTableData& row : config::GameTable::BuffBannerTableAsset.Rows()) {
    if (BannerPlaceOf(row, position).isShown) rows.push_back(&row);
  }
  std::ranges::stable_sort(rows, {}, [=](const auto* row) { return BannerPlaceOf(*row, position).order; });
  std::vector<const ActBanner*> banners;
  for (const BuffBannerTableData* row : rows) {
    const ActBanner* banner = ActBannerList::All().Find(ActBannerType(row->ID));
    if (banner && Answer([=] { return banner->IsShown(position); })) banners.push_back(banner);
  }
  std::ranges::stable_partition(banners,
                                [](const ActBanner* banner) { return Answer(banner->NeedsAttention); });
  return banners;
}

void ActBannerManager::SetBannerTitleBg(engine::Image* board, engine::Image* line) {
  static constexpr const char* kBoards[] = {"ui_common_banner_board", "ui_level_hard_banner_board",
                                            "ui_level_superhard_banner_board",
                                            "ui_level_onehitwin_banner_board"};
  const std::string name = kBoards[size_t(level::KindOfLevel())];
  if (board) board->sprite = assets::AssetManager::LoadSprite(name);
  if (line) line->sprite = assets::AssetManager::LoadSprite(name + "_line");
}

}  // namespace home
