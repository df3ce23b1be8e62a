// What pictures and texts are called in each season. From the third on, each has two books and a sky of its own.
#include <cstdlib>

#include "cards/CollectCardsMgr.h"
#include "engine/base/Format.h"

namespace cards {

using engine::Format;

// Text that doesn't begin with a number reads as 0, so it ends up as theme 1, like anything else
// below 1.
int CollectCardsMgr::GetThemeId() const { return std::max(std::atoi(ThemeId().c_str()), 1); }

// Two of the albums have sheets of their own.
std::vector<std::string> CollectCardsMgr::HotfixGroups() const {
  static const char* const kAlbums[] = {nullptr, "collection_town", "collection_tales"};
  std::vector<std::string> groups = TimeActivityOf::HotfixGroups();
  // Album 1 has a null entry and so adds nothing to the groups of the base class.
  if (const char* album = kAlbums[size_t(GetAlbum() - 1)]) groups.emplace_back(album);
  return groups;
}

// The lists wrap around: with three entries, season index 4 takes entry 1. An empty list gives 0.
int CollectCardsMgr::EntryOf(const std::vector<int>& seasons) const {
  return seasons.empty() ? 0 : seasons[size_t(GetLoopNum()) % seasons.size()];
}

int CollectCardsMgr::GetContentDictionaryID(int contentType, int round) const {
  // The rows of a content type follow one another by round, and the third serves all later rounds:
  // PopDesc, which is 4, reads row 5 in round 2 and row 6 in round 5.
  const auto* row =
      config::GameTable::CollectCardContentTableAsset.Lookup(contentType + std::min(round, 3) - 1);
  if (row && !row->DictionaryIDList.empty()) {
    // Unlike EntryOf this doesn't wrap around: seasons past the end of the list keep its last
    // entry.
    return row->DictionaryIDList[std::min(size_t(GetLoopNum()), row->DictionaryIDList.size() - 1)];
  }
  // Used when the table has no row or an empty list. Each type has one text for the first round
  // and the next id for later ones, so PopTitle gives 22781, then 22782. An unknown type gives 0.
  const int first = contentType == CollectCardsContentType::PopTitle         ? 22781
                    : contentType == CollectCardsContentType::PopDesc        ? 22783
                    : contentType == CollectCardsContentType::FinishingTitle ? 22788
                                                                             : 0;
  return first ? first + int(round > 1) : 0;
}

std::string CollectCardsMgr::GetCardBgName(const CollectCardBookTableData& book) const {
  return Format("ui_collectcards_cardbook_{0}_card_bg", GetSkinBookColor(book));
}
std::string CollectCardsMgr::GetCardSceneName(const CollectCardBookTableData& book) const {
  return Format("ui_collectcards_cardbook_{0}_scene", GetSkinBookColor(book));
}

std::string CollectCardsMgr::GetCardIconName(const CollectCardTableData& card) const {
  return Format("ui_collectcard_cardicon_{0}", EntryOf(card.IconList));
}
std::string CollectCardsMgr::GetBookIconName(const CollectCardBookTableData& book) const {
  return Format("ui_collectcard_bookicon_{0}", EntryOf(book.IconList));
}
int CollectCardsMgr::GetDefaultNickNameStyleID() const {
  switch (GetThemeId()) {
    case 4:
      return 50001;
    case 7:
      return 50007;
    case 8:
      return 50008;
    default:
      return 0;
  }
}
std::string CollectCardsMgr::GetTopMainTextureName() const {
  return GetThemeId() < 3 ? "ui_collectcards_sky" : Format("ui_collectcards_sky_{0}", GetThemeId());
}

}  // namespace cards
