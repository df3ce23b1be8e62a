/*
 * Finds out how much room the game's texts have in its windows, and keeps the tightest place per
 * text id. Look goes over a window's labels: EnglishTexts leads from the words on a label back to
 * text ids, and Labels tries out how far a label without a box of its own can grow. Add weighs a
 * find against the one already kept, and All hands them out by id. Finds gather over several calls
 * of Look, which changes labels while it measures and then puts their texts back.
 */
#include "ui/widgets/text/TextPlaces.h"

#include <algorithm>
#include <cctype>
#include <optional>
#include <set>

#include "config/GameTable.h"
#include "config/tables/DictionaryTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Selectable.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"
#include "ui/widgets/text/TextHelpers.h"

namespace ui {
namespace {

using engine::Node;
using engine::Rect;
using engine::TextGraphic;
using engine::Vec2;

// ---------------------------------------------------------------- which text it is

// "{0} {0|win|wins} to go", the other way round.
class Pattern {
 public:
  // Literals and holes take turns, with a literal at both ends, perhaps an empty one: "{0}
  // {0|win|wins} to go" becomes "", 0, " ", 0 with two forms, " to go".
  explicit Pattern(std::string_view text) {
    for (size_t open; (open = text.find('{')) != std::string_view::npos;) {
      const size_t close = std::min(text.find('}', open), text.size() - 1);
      m_parts.push_back({.literal = std::string(text.substr(0, open))});
      const auto hole = core::Utils::Split(text.substr(open + 1, close - open - 1), "|");
      m_parts.push_back(
          {.value = std::atoi(std::string(hole[0]).c_str()), .forms = {hole.begin() + 1, hole.end()}});
      text.remove_prefix(close + 1);
    }
    m_parts.push_back({.literal = std::string(text)});
  }
  bool SaysSomething() const {  // "{0}/{1}" would be found everywhere
    size_t letters = 0;
    for (const Part& part : m_parts)
      letters += size_t(std::ranges::count_if(part.literal, [](char c) { return std::isalpha(uint8_t(c)); }));
    // Only letters outside the holes count, and four are enough: "{0} {0|win|wins} to go" just
    // passes with its "to go".
    return letters > 3;
  }
  // Gives {"12"} for "12 wins to go". A number below the highest that no plain hole has filled
  // stays an empty string.
  std::optional<std::vector<std::string>> ValuesIn(std::string_view text) const {
    std::map<int, std::string> found;
    if (!Matches(0, text, found)) return std::nullopt;
    std::vector<std::string> values(found.empty() ? 0 : size_t(found.rbegin()->first) + 1);
    for (auto& [at, value] : found) values[size_t(at)] = value;
    return values;
  }

 private:
  struct Part {
    std::string literal;
    int value = -1;
    std::vector<std::string> forms;
  };
  // Tries the parts from this one on against the rest of the text, and goes back when a later one
  // fails. Values are written on the way out of a full match, so failed tries leave nothing
  // behind; where a number has two plain holes, the first one writes last and wins.
  bool Matches(size_t at, std::string_view text, std::map<int, std::string>& found) const {
    if (at == m_parts.size()) return text.empty();
    const Part& part = m_parts[at];
    if (part.value < 0)
      return text.starts_with(part.literal) && Matches(at + 1, text.substr(part.literal.size()), found);
    for (const std::string& form : part.forms)
      if (text.starts_with(form) && Matches(at + 1, text.substr(form.size()), found)) return true;
    // A plain hole takes the fewest characters, at least one, that let the rest match: in "12 wins
    // to go" the "1" fails, since "2" isn't the space that has to follow, and "12" goes through. A
    // hole with forms skips this loop.
    for (size_t length = 1; part.forms.empty() && length <= text.size(); ++length) {
      if (!Matches(at + 1, text.substr(length), found)) continue;
      found[part.value] = text.substr(0, length);
      return true;
    }
    return false;
  }
  std::vector<Part> m_parts;
};

struct Found {
  int id;
  std::vector<std::string> values;
};

class EnglishTexts {
 public:
  EnglishTexts() {
    constexpr int kEndOfNames = 60000;
    for (const auto& row : config::GameTable::DictionaryTableAsset_Default.Rows()) {
      if (row.ID >= config::GameTable::ROBOT_NAME_BEGIN_ID && row.ID < kEndOfNames) continue;
      // A row with holes goes in here as well, so a label that still shows the bare "Level {0}" is
      // found, without values.
      m_ids[row.Str].push_back(row.ID);
      if (row.Str.find('{') == std::string::npos) continue;
      if (Pattern pattern(row.Str); pattern.SaysSomething()) m_patterns.emplace(row.ID, std::move(pattern));
    }
  }
  std::vector<Found> Find(const TextGraphic& label) const {
    const std::string& text = label.text;
    std::vector<Found> found;
    const auto* known = dynamic_cast<const SimpleTextMeshPro*>(&label);
    if (const auto same = m_ids.find(text); same != m_ids.end()) {
      for (const int id : same->second) found.push_back({id, {}});
    } else {
      for (const auto& [id, pattern] : m_patterns)
        if (auto values = pattern.ValuesIn(text)) found.push_back({id, std::move(*values)});
    }
    // Several texts say the same in English: the label may know which it shows.
    const auto own = std::ranges::find(found, known ? known->DictionaryTableID : 0, &Found::id);
    return own == found.end() ? found : std::vector{*own};
  }

 private:
  std::map<std::string, std::vector<int>, std::less<>> m_ids;
  std::map<int, Pattern> m_patterns;
};

// ---------------------------------------------------------------- its room

// A window's labels, as they lie over each other and its buttons.
class Labels {
 public:
  Labels(std::vector<TextGraphic*> all, std::vector<engine::Selectable*> buttons)
      : m_all(std::move(all)), m_buttons(std::move(buttons)) {
    // Taken once, while the labels show their own texts. What touches here may go on touching in
    // RoomOf, however much further it reaches.
    m_before = Touching();
  }

  // How far a text reaches before something touches that doesn't now: another text, a button, its ground's edge, or the
  // screen's.
  Vec2 RoomOf(TextGraphic& label) {
    constexpr std::string_view kMore = " and some more of it";
    constexpr int kLongest = 3;  // times
    const std::string text = label.text;
    Vec2 room = label.Block().Bounds().Size();
    // Two characters more at each step, up to three times the length: "Play" becomes "Play a",
    // then "Play and", and at last "Play and som".
    for (size_t more = 2; more <= text.size() * (kLongest - 1); more += 2) {
      std::string longer = text;
      while (longer.size() < text.size() + more)
        longer += kMore[(longer.size() - text.size()) % kMore.size()];
      SetText(label, longer);
      // Both sets are sorted alike, as includes needs. The step that brings a new touch no longer
      // counts towards the room.
      if (!std::ranges::includes(m_before, Touching())) break;
      const Vec2 size = label.Block().Bounds().Size();
      room = {std::max(room.x, size.x), std::max(room.y, size.y)};
    }
    // The next label is compared with the same m_before, so this one has to show its own text
    // again first.
    SetText(label, text);
    return room;
  }

 private:
  using Touch = std::pair<const void*, const void*>;

  static void SetText(TextGraphic& label, const std::string& text) {
    label.text = text;
    // No frame passes between two measurements, so the width constraint gets its turn by hand,
    // before the layout settles.
    if (auto* width = label.GetNode().Get<TMPWidthConstraint>()) width->OnFrame();
    engine::Layout::Settle();
  }

  static Rect InWorld(const Node& node, const Rect& local) {
    const engine::Vec3 a = node.ToWorld({local.x, local.y, 0}),
                       b = node.ToWorld({local.Right(), local.Top(), 0});
    // A negative scale swaps the corners; with min and abs the size stays positive all the same.
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
  }
  static Rect Of(TextGraphic& label) { return InWorld(label.GetNode(), label.Block().Bounds()); }
  static bool Holds(const Rect& ground, const Rect& text) {
    return text.x >= ground.x && text.Right() <= ground.Right() && text.y >= ground.y &&
           text.Top() <= ground.Top();
  }

  // Looks at all labels, not just the one that grows, since in a layout a longer text can push its
  // neighbours against something.
  std::set<Touch> Touching() const {
    std::set<Touch> touching;
    std::vector<Rect> places;
    for (TextGraphic* label : m_all) places.push_back(Of(*label));
    for (size_t i = 0; i < m_all.size(); ++i) {
      for (size_t j = i + 1; j < m_all.size(); ++j)
        if (!Common(places[i], places[j]).IsEmpty()) touching.insert({m_all[i], m_all[j]});
      for (const engine::Selectable* button : m_buttons) {
        const auto* face = button->GetNode().Get<engine::RectTransform>();
        if (face && !Common(places[i], InWorld(button->GetNode(), face->LocalRect())).IsEmpty())
          touching.insert({m_all[i], button});
      }
      const Node& node = m_all[i]->GetNode();
      // For the ground and the canvas it is the other way round than for texts and buttons: noted
      // is a label that isn't wholly inside.
      if (const auto* ground = node.Parent() ? node.Parent()->GetInParent<engine::Image>() : nullptr;
          ground && !Holds(InWorld(ground->GetNode(), ground->Rectangle().LocalRect()), places[i]))
        touching.insert({m_all[i], ground});
      if (const auto* canvas = node.GetInParent<engine::Canvas>();
          canvas &&
          !Holds(InWorld(canvas->Root().GetNode(), canvas->Root().Rectangle().LocalRect()), places[i]))
        touching.insert({m_all[i], canvas});
    }
    return touching;
  }

  const std::vector<TextGraphic*> m_all;
  const std::vector<engine::Selectable*> m_buttons;
  std::set<Touch> m_before;
};

// The rectangle of such a label tells how long its present text is, not how much it could hold, so
// Look can't take it as a box.
bool GrowsWithItsText(const TextGraphic& label) {
  if (label.GetNode().Get<TMPWidthConstraint>()) return true;
  const auto* fit = label.GetNode().Get<engine::FitContent>();
  return fit && (fit->width != engine::FitMode::None || fit->height != engine::FitMode::None);
}

std::string PathOf(const Node& node, const Node& root) {
  std::string path(node.Name());
  for (const Node* at = node.Parent(); at && &node != &root && at != &root; at = at->Parent())
    path = std::string(at->Name()) + "/" + path;
  return path;
}

}  // namespace

// ---------------------------------------------------------------- places

std::string TextPlace::Fill(const std::string& text) const {
  if (text.find('{') == std::string::npos) return text;
  std::vector<std::string> all = values;
  // Fills up, or cuts down, to the four that FormatText is given: {"3"} becomes "3", "12", "12",
  // "12".
  all.resize(4, "12");
  return engine::FormatText(text, all[0], all[1], all[2], all[3]);
}

float TextPlace::LargestSize(const std::string& text) const {
  engine::TextSettings settings{.text = Fill(text), .autoSize = true, .wrap = wrap};
  if (!font.empty()) settings.font = engine::Load<engine::Font>(font);
  // The range goes below smallest so that a text that is too long shows it, and above so that Add
  // sees how much is to spare. With smallest at 20 it is 5 to 80.
  settings.minFontSize = smallest / 4, settings.maxFontSize = smallest * 4;
  engine::TextBlock block;
  block.Set(settings, {0, 0, size.x + 1, size.y + 1});
  return block.FontSize();
}

void TextPlaces::Add(TextPlace place, bool isSure) {
  const float spare = place.LargestSize(config::GameTable::GetDefaultLanguageStr(place.id)) / place.smallest;
  Tightest& known = m_places[place.id];
  // A sure find beats an unsure one whatever they have to spare; otherwise the smaller spare wins.
  // A sure 2.0 replaces an unsure 1.1, and an unsure 0.9 after that changes nothing.
  const bool isTighter = isSure == known.isSure ? spare < known.spare : isSure;
  if (known.place.id == 0 || isTighter) known = {std::move(place), isSure, spare};
}

void TextPlaces::Look(const std::string& window, const Node& root) {
  static const EnglishTexts& english = *new EnglishTexts;
  std::vector<TextGraphic*> shown = root.AllInChildren<TextGraphic>();
  std::erase_if(shown, [](TextGraphic* label) { return label->text->empty(); });
  Labels labels(shown, root.AllInChildren<engine::Selectable>());
  for (TextGraphic* label : root.AllInChildren<TextGraphic>(true)) {
    const std::vector<Found> texts = english.Find(*label);
    if (texts.empty()) continue;
    // What is hidden has its box already, unless that goes by its text.
    const bool hasBox = label->autoSize && !GrowsWithItsText(*label);
    // Labels knows only the labels in shown, so RoomOf would not notice what another one touches.
    if (!hasBox && std::ranges::count(shown, label) == 0) continue;
    const Vec2 size = hasBox ? label->Rectangle().Size() : labels.RoomOf(*label);
    if (size.x < 1 || size.y < 1) continue;
    const engine::Font* font = (*label->font).get();
    for (const Found& text : texts) {
      Add({.id = text.id,
           .where = window + "/" + PathOf(label->GetNode(), root),
           .values = text.values,
           .font = font ? font->Name() : "",
           .smallest = label->autoSize ? label->minFontSize : label->fontSize,
           .wrap = label->wrap,
           .size = size},
          texts.size() == 1);
    }
  }
}

std::vector<TextPlace> TextPlaces::All() const {
  std::vector<TextPlace> all;
  for (const auto& [id, tightest] : m_places) all.push_back(tightest.place);
  return all;
}

}  // namespace ui
