#pragma once
// An article as its page shows it: headings, texts and pictures, one below the other. Of its HTML only headings, paragraphs,
// bold, italic, lists, links and pictures are read; everything else is its text.
//
//   ReadArticle("<h2>Hi</h2><p>A <b>rocket</b></p>")     // a heading "Hi", and a text "A <b>rocket</b>" with our tags
#include <string>
#include <string_view>
#include <vector>

namespace home {

struct ArticlePiece {
  enum class Kind { Heading, Text, Item, Picture };  // an item of a list begins with its sign or its number
  Kind kind = Kind::Text;
  std::string text;  // with the tags of engine/text/TextBlock.h; of a picture: its address
  bool operator==(const ArticlePiece&) const = default;
};

std::vector<ArticlePiece> ReadArticle(std::string_view html);

// What somebody else wrote, to be shown as it stands: nothing in it is a tag.
std::string ShownAsWritten(std::string_view text);

}  // namespace home
