#pragma once
// Lists as one text: "1,2,3". Numbers are written the English way whatever the phone's language.
#include <string>
#include <string_view>
#include <vector>

namespace config {

class ConvertorTool {
 public:
  // Empty pieces are left out. A piece that is no number throws DataError.
  static std::vector<int> StringToList_Int(std::string_view text, char separator);
  static std::vector<float> StringToList_Float(std::string_view text, char separator);
  static std::vector<std::string> StringToList_String(std::string_view text, char separator);
  // The same, but an empty piece is an error too: every piece keeps its place.
  static std::vector<int> StringToArray_Int(std::string_view text, char separator);

  static std::string ListToString(const std::vector<int>& list, char separator);
  static std::string ListToString(const std::vector<float>& list, char separator);
  static std::string ListToString(const std::vector<std::string>& list, char separator);
};

}  // namespace config
