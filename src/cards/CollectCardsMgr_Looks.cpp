// What pictures and texts are called in each season. Themes from 3 on have some of their own.
#include <cstdlib>

#include "cards/CollectCardsMgr.h"
#include "engine/base/Format.h"

namespace cards {

using engine::Format;

int CollectCardsMgr::GetThemeId() const { return std::max(std::atoi(ThemeId().c_str()), 1); }

int CollectCardsMgr::EntryOf(const std::vector<int>& seasons) const {
  return seasons.empty() ? 0 : seasons[size_t(GetLoopNum()) % seasons.size()];
}

int CollectCardsMgr::GetContentDictionaryID(int contentType) const {
  const int round = std::min(GetCurrentRound(), 3);
  const auto* row = config::GameTable::CollectCardContentTableAsset.Lookup(contentType + round - 1);
  if (row && !row->DictionaryIDList.empty()) {
    return row->DictionaryIDList[std::min(size_t(GetLoopNum()), row->DictionaryIDList.size() - 1)];
  }
  const int first = contentType == CollectCardsContentType::PopTitle         ? 22781
                    : contentType == CollectCardsContentType::PopDesc        ? 22783
                    : contentType == CollectCardsContentType::FinishingTitle ? 22788
                                                                             : 0;
  return first ? first + int(IsAtGrandStage()) : 0;
}

std::string CollectCardsMgr::GetCardBgName(const CollectCardBookTableData& book) const {
  const int color = GetSkinBookColor(book), theme = GetThemeId();
  if (color > 1) return Format("ui_collectcards_cardbook_{0}_card_bg", color);
  return Format("ui_collectcards_skin{0}_book_card_bg", theme < 3 ? 1 : theme);
}

static std::string IconName(const char* kind, int theme, int icon) {
  if (theme < 3) return Format("ui_collectcard_{0}icon_{1}", kind, icon);
  return Format("ui_collectcard_skin{0}_{1}icon_{2}", theme, kind, icon);
}
std::string CollectCardsMgr::GetCardIconName(const CollectCardTableData& card) const {
  return IconName("card", GetThemeId(), EntryOf(card.IconList));
}
std::string CollectCardsMgr::GetBookIconName(const CollectCardBookTableData& book) const {
  return IconName("book", GetThemeId(), EntryOf(book.IconList));
}

}  // namespace cards
