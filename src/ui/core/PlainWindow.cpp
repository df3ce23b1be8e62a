/*
 * Makes a template for a window, a widget or a list cell out of nothing but the parts that its
 * code declares. Register hooks Describe into engine::Content for the template folder; Describe
 * gets the parts from WindowList and has a Drawing turn them into a JSON tree. The constructor of
 * Drawing sorts the parts into backdrop, close button, title, other buttons and body, and Window,
 * Row or Cell then puts these together. A part that shares a button's node is noted in the "View"
 * component, where PartSource finds it when the group is filled.
 */
#include "ui/core/PlainWindow.h"

#include <algorithm>
#include <array>
#include <map>

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "ui/core/WindowList.h"

namespace ui {
namespace {

using engine::Json;

// Compared with the estimate in m_height, in which the buttons below the body don't count.
constexpr int kTallestBody = 1050;  // what is higher scrolls
constexpr int kSpacing = 28;

Json List(std::initializer_list<Json> items) { return Json::Array(items); }
Json Members(std::initializer_list<std::pair<std::string, Json>> members) { return Json::Object(members); }

// The words of a name without what says its kind: "Single_Yes_Text_simple" and "SingleYes_Btn" both give
// {"Single", "Yes"}.
std::vector<std::string> WordsOf(std::string_view name) {
  // Compared in lower case and as whole words. "uictrl" and "uiitem" stand here because capitals
  // in a row don't split: UICtrlTeamPack falls into UICtrl, Team and Pack, and only the last two
  // are kept.
  static constexpr std::array kKinds{"btn",  "button", "txt",   "text", "label", "simple", "obj",
                                     "rect", "rec",    "tra",   "img",  "image", "uictrl", "uiitem",
                                     "ui",   "ctrl",   "group", "root", "node"};
  std::vector<std::string> words;
  for (size_t i = 0; i < name.size(); ++i) {
    const bool isUpper = std::isupper(name[i]), wasUpper = i > 0 && std::isupper(name[i - 1]);
    if (name[i] == '_') {
      // Starts an empty word, which a small letter then fills. A capital starts one more, so
      // "Yes_Btn" leaves an empty word between the two; the erasing below drops it.
      words.emplace_back();
    } else {
      if (words.empty() || (isUpper && !wasUpper)) words.emplace_back();
      words.back() += name[i];
    }
  }
  // The word is taken by value, so that lowering it for the comparison leaves the capitals of the
  // result as they were.
  std::erase_if(words, [](std::string word) {
    std::transform(word.begin(), word.end(), word.begin(), [](unsigned char c) { return std::tolower(c); });
    return word.empty() || std::find(kKinds.begin(), kKinds.end(), word) != kKinds.end();
  });
  return words;
}

// Makes a label for people out of a name: "SoldOutText" gives "Sold Out". It is empty when the
// name has only words of kind.
std::string Readable(std::string_view name) {
  std::string text;
  for (const std::string& word : WordsOf(name)) text += (text.empty() ? "" : " ") + word;
  return text;
}

bool Has(std::string_view name, std::string_view word) { return name.find(word) != std::string_view::npos; }

Json Use(std::string_view piece, std::string_view name) { return Members({{"use", piece}, {"name", name}}); }

// What a text or a button says: the text of its id, or in place of it its own name.
Json Words(const PartBase& part, std::string_view otherwise) {
  if (part.textId > 0) return Members({{"Text", Members({{"DictionaryTableID", part.textId}})}});
  return Members({{"Text", Members({{"text", otherwise}})}});
}

// What one list of parts becomes.
class Drawing {
 public:
  // Two passes, as the order matters: Place draws a switched node together with what it holds and
  // adds up its height, so m_held has to be complete before the first part is placed. Held parts
  // are not placed by themselves. The list of parts is kept by reference, so the group must
  // outlive the Drawing.
  explicit Drawing(const PartGroup& group) : m_parts(group.DeclaredParts()) {
    for (const PartBase* part : m_parts) {
      if (const PartBase* holder = HolderOf(*part)) m_held[holder].push_back(part);
    }
    for (const PartBase* part : m_parts) {
      if (!HolderOf(*part)) Place(*part);
    }
  }

  Json Window(std::string_view name) {
    Json card = Use("Card", "Card");
    card.Set(
        "components",
        Members({{"VerticalLayout",
                  Members({{"padding", List({70, 90, 70, 130})}, {"spacing", kSpacing}, {"align", "Top"}})},
                 {"FitContent", Members({{"height", "Preferred"}})}}));
    // The ground is a child of the card too; without this the vertical layout would give it a
    // place in the column.
    card.Set("at", Members({{"Ground", Members({{"LayoutElement", Members({{"ignore", true}})}})}}));
    card.Set("children", InCard(name));
    Json window = Members({{"name", name}});
    // m_said goes to the root of the window, since FillParts reads the ViewData of the node it is
    // given.
    window.Set("components",
               Members({{"RectTransform", Members({{"anchor", "fill"}, {"margin", 0}})}, {"View", m_said}}));
    // There is a backdrop in any case. When a part was declared for it, it bears that part's name,
    // so that the part finds it.
    window.Set("children",
               List({Use("BlackBack", m_backdrop ? m_backdrop->name : "BlackBack"), std::move(card)}));
    return window;
  }

  // A widget, or a group within a window: its parts side by side on a well.
  Json Row(std::string_view name, std::string_view component) {
    for (Json& text : m_body) {
      if (text["use"].AsString() != "Caption") continue;
      // The components are copied, changed and set back as a whole, which keeps the Text that
      // stands beside FitContent.
      Json components = text["components"];
      components.Set("FitContent", Members({{"height", "None"}}));  // the row says how high it is
      text.Set("components", std::move(components));
    }
    // The buttons come after the other parts, and before the columns are counted. The body is
    // moved out at the end, so a Drawing can make only one row or cell.
    m_body.insert(m_body.end(), m_buttons.begin(), m_buttons.end());
    Json row = Use("Well", name);
    // One to three columns: five parts make three columns and a second line. An empty body still
    // counts as one column, as Grid divides by the number.
    Json components = Grid(std::min(3, std::max(1, int(m_body.size()))), 130, 20);
    components.Set("View", m_said);
    // For a widget this is its own class name, so that its component sits on the root of the row.
    // A group within a window has none and passes an empty name.
    if (!component.empty()) components.Set(component, Json::Object());
    row.Set("components", std::move(components));
    row.Set("children", std::move(m_body));
    return row;
  }

  // Of an endless list: its parts from left to right, texts as wide as there is room.
  Json Cell(std::string_view name) {
    m_body.insert(m_body.end(), m_buttons.begin(), m_buttons.end());
    for (Json& piece : m_body) {
      // Pictures and buttons come without components of their own, so they start with an empty
      // object.
      Json components = piece["components"].IsObject() ? piece["components"] : Json::Object();
      const bool isText = piece["use"].AsString() == "Caption";
      if (isText) {
        // Works on a copy of the Text, so that the text or its id is kept while the sizes are
        // added.
        Json text = components["Text"];
        text.Set("autoSize", true);
        text.Set("maxFontSize", 44);
        components.Set("Text", std::move(text));
        components.Set("FitContent", Members({{"height", "None"}}));
      }
      const bool isButton = piece["use"].AsString().starts_with("Button");
      // A button asks for a width of 190 and anything else for 90; only texts are flexible, so
      // they share what is left over.
      components.Set("LayoutElement",
                     Members({{"preferredWidth", isButton ? 190 : 90}, {"flexibleWidth", isText ? 1 : 0}}));
      piece.Set("components", std::move(components));
    }
    Json row = Use("ListRow", name);
    row.Set("components", Members({{"View", m_said}}));
    row.Set("children", std::move(m_body));
    return row;
  }

 private:
  // Decides where a part goes. The order of the questions counts: repeated parts first, then those
  // that lie on a button and need no node, and only then the kind. Backdrop, close button and
  // title are taken once each; a second candidate is drawn like any other button or text.
  void Place(const PartBase& part) {
    const std::string_view name = part.name;
    if (part.Count() > 0) return PlaceSeveral(part);
    if (const PartBase* button = ButtonOf(part)) {
      // The part gets no node. With PriceText on PayBtn the View says "PriceText": "PayBtn", and
      // the part takes the text that it finds below that button.
      m_said.emplace_back(name, button->name);
      return;
    }
    switch (part.Kind()) {
      case PartKind::Button:
        if (Has(name, "BlackBack") && !m_backdrop) {
          m_backdrop = &part;
        } else if ((part.Closes() || Has(name, "Close")) && !m_close) {
          m_close = &part;
        } else {
          // One runs before the button is in the list, so the first one still sees it empty and
          // becomes green; those after it are blue.
          m_buttons.push_back(One(part, name));
        }
        return;
      case PartKind::Text:
        if ((Has(name, "Title") || name.starts_with("Head")) && !m_title) {
          m_title = &part;
        } else {
          Add(part, One(part, name));
        }
        return;
      case PartKind::Number:
        // Nothing to draw: as the View doesn't name it, Number::Fill keeps the initial value from
        // the code.
        return;
      default:
        return Add(part, One(part, name));
    }
  }

  void Add(const PartBase& part, Json node) {
    m_height += HeightOf(part);
    m_body.push_back(std::move(node));
  }
  int HeightOf(const PartBase& part) const {                                // about
    // Indexed by the value of PartKind, so the table must keep the order of that enum and have an
    // entry for each of its kinds.
    static constexpr int kHeights[] = {170, 70, 240, 420, 170, 0, 0, 170};  // by PartKind
    // A part that isn't repeated has a count of 0 and is taken as one. Three of a kind with the
    // height 170 give 3 * (170 + 28) = 594.
    int height = std::max(1, part.Count()) * (kHeights[size_t(part.Kind())] + kSpacing);
    if (const auto held = m_held.find(&part); held != m_held.end()) {
      // Goes one level deep at most: only plain nodes hold parts, and a plain node is never held
      // itself.
      for (const PartBase* each : held->second) height += HeightOf(*each);
    }
    return height;
  }

  // The button on which this part lies, as its text or its rectangle: that of the same words. A price lies on
  // the one that is paid with, or else on the one before it in the list.
  const PartBase* ButtonOf(const PartBase& part) const {
    if (part.Kind() == PartKind::Button) return nullptr;
    const std::vector<std::string> words = WordsOf(part.name);
    const bool isPrice = part.Kind() == PartKind::Text && (Has(part.name, "Price") || Has(part.name, "Cost"));
    const PartBase *paid = nullptr, *nearest = nullptr;
    bool isPassed = false;
    for (const PartBase* other : m_parts) {
      isPassed |= other == &part;
      if (other->Kind() != PartKind::Button || other->Count() > 0) continue;
      // The same words win at once, also over a paying button that came earlier, and also on a
      // closing button. A price by itself never goes to a closing one.
      if (WordsOf(other->name) == words) return other;
      if (other->Closes()) continue;
      if (!paid && (Has(other->name, "Pay") || Has(other->name, "Buy"))) paid = other;
      // Before the part is passed, each button replaces the last; after it, one is taken only if
      // there was none. MoreBtn, PriceText, InfoBtn gives MoreBtn; PriceText, InfoBtn, MoreBtn
      // gives InfoBtn.
      if (!nearest || !isPassed) nearest = other;
    }
    return !isPrice ? nullptr : paid ? paid : nearest;
  }

  // The node that is switched on and off with this part inside: its name is how that of the part begins, as
  // SoldOut for SoldOutText.
  const PartBase* HolderOf(const PartBase& part) const {
    if (!IsNode(part) && part.Count() == 0 && !ButtonOf(part)) {
      const std::vector<std::string> words = WordsOf(part.name);
      for (const PartBase* other : m_parts) {
        const std::vector<std::string> first =
            IsNode(*other) ? WordsOf(other->name) : std::vector<std::string>();
        // A node whose name has only words of kind, as Root, gives no words and would be the
        // beginning of any name, so it holds nothing. The check of the sizes keeps std::equal from
        // reading past the end of the shorter list.
        if (!first.empty() && first.size() <= words.size() &&
            std::equal(first.begin(), first.end(), words.begin())) {
          return other;
        }
      }
    }
    return nullptr;
  }
  // A part made by NODES: it names no component, only the node itself.
  static bool IsNode(const PartBase& part) {
    return part.Kind() == PartKind::Other && part.ComponentName().empty();
  }

  // Draws a single part under the given name, which differs from the part's own when it is one of
  // several.
  Json One(const PartBase& part, std::string_view name) {
    switch (part.Kind()) {
      case PartKind::Button: {
        Json button = Use(m_buttons.empty() ? "ButtonGreen" : "ButtonBlue", name);
        // A text id goes before the readable name: without one, "PayBtn" is labelled "Pay".
        button.Set("at", Members({{"Face/Label", Words(part, Readable(name))}}));
        return button;
      }
      case PartKind::Text: {
        Json caption = Use("Caption", name);
        // Without a text id the caption starts out blank.
        caption.Set("components", Words(part, ""));
        return caption;
      }
      case PartKind::Image:
        return Use("Picture", name);
      case PartKind::List:
        return Use("ScrollList", name);
      case PartKind::Item:
        return Use(part.ComponentName(), name);
      case PartKind::Group:
        // The group is drawn by a Drawing of its own, with its own "View" on the row, so the same
        // names in two groups don't get mixed up. The temporary group lives until Row has
        // returned.
        return Drawing(*part.MakeGroup()).Row(name, {});
      default:
        break;
    }
    // A component that has a template of its own is drawn with it; any other takes no room.
    const std::string kind = part.ComponentName();
    // Asked first, so that a node with parts inside becomes a column of them. They are found by
    // name below the root, so the extra level does no harm.
    if (const auto held = m_held.find(&part); held != m_held.end()) {
      Json::Array inside;
      for (const PartBase* each : held->second) inside.push_back(One(*each, each->name));
      return Stack(name, std::move(inside));
    }
    if (!kind.empty() && engine::Content::Find(std::string(engine::Template::Folder) + kind))
      return Use(kind, name);
    Json components = Members({{"RectTransform", Members({{"size", List({740, 0})}})},
                               {"LayoutElement", Members({{"ignore", true}})}});
    // RectTransform is left out here because it was set above, with its size.
    if (!kind.empty() && kind != "RectTransform") components.Set(kind, Json::Object());
    return Members({{"name", name}, {"components", std::move(components)}});
  }

  // A node with one child for each.
  void PlaceSeveral(const PartBase& part) {
    Json::Array items;
    // Numbered from 1: Packs with a count of 2 gives Packs1 and Packs2 below a node Packs.
    // Parts::Fill goes by the children of that node, not by their names.
    for (int i = 1; i <= part.Count(); ++i)
      items.push_back(One(part, std::string(part.name) + std::to_string(i)));
    Add(part, Stack(part.name, std::move(items)));
  }

  // As wide as a card allows, in so many columns.
  static Json Grid(int columns, int height, int padding) {
    // Whole numbers, rounded down. Three columns with padding 20: (740 - 40 - 56) / 3 = 214. Two
    // columns without padding: (740 - 28) / 2 = 356.
    const int width = (740 - 2 * padding - (columns - 1) * kSpacing) / columns;
    return Members({{"GridLayout", Members({{"cell", List({width, height})},
                                            {"columns", columns},
                                            {"spacing", List({kSpacing, kSpacing})},
                                            {"padding", padding},
                                            {"align", "Center"}})},
                    {"FitContent", Members({{"height", "Preferred"}})}});
  }

  static Json Stack(std::string_view name, Json::Array items) {
    Json stack = Members({{"name", name}});
    stack.Set("components", Members({{"RectTransform", Members({{"size", List({740, 100})}})},
                                     {"VerticalLayout", Members({{"spacing", kSpacing}, {"align", "Top"}})},
                                     {"FitContent", Members({{"height", "Preferred"}})}}));
    stack.Set("children", std::move(items));
    return stack;
  }

  // Lists the children of the card from top to bottom: the body, the buttons, then the title and
  // the close button, which are placed at the edge. The body is copied here, not moved.
  Json::Array InCard(std::string_view windowName) {
    Json::Array inside;
    // Five parts of height 170 come to 5 * 198 = 990 and fit; a sixth makes 1188, and the body
    // scrolls.
    if (m_height > kTallestBody) {
      Json content = Stack("Content", m_body);
      Json components = content["components"];
      // Replaces the fixed size from Stack: the content is as wide as the body and hangs from its
      // top edge, so it grows downwards.
      components.Set("RectTransform",
                     Members({{"anchor", "fillTop"}, {"margin", 0}, {"pivot", Json::Array{0.5, 1}}}));
      content.Set("components", std::move(components));
      Json body = Members({{"name", "Body"}});
      // The path of the content is made of the names given to the card, the body and the stack;
      // whoever renames one of them must change it here too.
      body.Set("components", Members({{"RectTransform", Members({{"size", List({780, kTallestBody})}})},
                                      {"ScrollRect", Members({{"content", "Card/Body/Content"}})},
                                      {"RectMask", Json::Object()},
                                      {"InvisibleGraphic", Json::Object()}}));
      body.Set("children", List({std::move(content)}));
      inside.push_back(std::move(body));
    } else {
      inside = m_body;
    }
    // The buttons stay outside the scrolling body, so they can be seen however long it is. A
    // single button goes straight into the card's column, without a grid.
    if (m_buttons.size() > 1) {
      Json buttons = Members({{"name", "Buttons"}});
      buttons.Set("components", Grid(2, 140, 0));
      buttons.Set("children", m_buttons);
      inside.push_back(std::move(buttons));
    } else {
      inside.insert(inside.end(), m_buttons.begin(), m_buttons.end());
    }

    // Left out of the layout, as the card's column would otherwise move them away from their edge.
    const auto atEdge = [](const char* anchor, int x, int y) {
      return Members({{"RectTransform", Members({{"anchor", anchor}, {"position", List({x, y})}})},
                      {"LayoutElement", Members({{"ignore", true}})}});
    };
    Json title = Use("Ribbon", m_title ? m_title->name : "Title");
    title.Set("components", atEdge("top", 0, -5));
    const std::string words = Readable(windowName);
    // The ribbon is there even without a title part, and then shows the name of the window:
    // UICtrlTeamPack reads "Team Pack". A title part with a text id shows that text.
    title.Set("at", Members({{"Label", m_title ? Words(*m_title, words)
                                               : Members({{"Text", Members({{"text", words}})}})}}));
    inside.push_back(std::move(title));
    if (m_close) {
      Json close = Use("ButtonRed", m_close->name);
      close.Set("components", atEdge("topRight", -18, -20));
      inside.push_back(std::move(close));
    }
    return inside;
  }

  const std::vector<PartBase*>& m_parts;
  std::map<const PartBase*, std::vector<const PartBase*>> m_held;  // what lies inside a switched node
  const PartBase *m_backdrop = nullptr, *m_close = nullptr, *m_title = nullptr;
  Json::Array m_body, m_buttons;
  Json::Object m_said;  // for the parts that lie on a node of another name
  int m_height = 0;     // of the body, about
};

}  // namespace

// Gives nothing for a name that WindowList doesn't know. The parts are held in a local declared
// before the Drawing, which only refers to them.
std::optional<Json> PlainWindow::Describe(std::string_view name) {
  auto parts = WindowList::All().PartsOf(name);
  if (!parts) return std::nullopt;
  Drawing drawing(*parts);
  // Asked before IsItem, so what counts as both is drawn as a cell.
  if (WindowList::All().IsCell(name)) return drawing.Cell(name);
  return WindowList::All().IsItem(name) ? drawing.Row(name, name) : drawing.Window(name);
}

// Call it before such a template is asked for. The tree is built anew from the declared parts for
// each request that reaches the maker, and handed over as JSON text; an unknown name is passed on
// as nothing.
void PlainWindow::Register() {
  engine::Content::AddMaker(std::string(engine::Template::Folder),
                            [](std::string_view name) -> std::optional<std::string> {
                              auto tree = Describe(name);
                              return tree ? std::optional(tree->Dump()) : std::nullopt;
                            });
}

}  // namespace ui
