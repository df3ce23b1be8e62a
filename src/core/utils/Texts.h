#pragma once
// Numbers, prices, versions and names as texts.
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace core::Utils {

// At least one, as "" is one.
std::vector<std::string_view> Split(std::string_view text, std::string_view by);

std::string Lower(std::string_view text);          // Latin and Cyrillic letters
std::string GetNumberString(int64_t number);       // "1,234,567", or "1.234.567" in German
std::string GetProgressString(int done, int all);  // "1,700/2,500"

// Takes "US$ 4.99" apart. When it has no price, "$" and the table's price, and false.
bool TryGetCurrency(std::string_view str, float tablePrice, std::string& currency, float& value);

// The pairs that a preference holds as "key,value;key,value". Throws std::invalid_argument for another text.
std::map<std::string, std::string> SplitPrefsDataDic(std::string_view key);

enum class VersionComparisonResult { Lesser = -1, Equal = 0, Greater = 1 };

// --- the game doesn't call these yet ---
std::string GetCalenderStr(int index);  // "1st", "2nd", "3rd", "4th", and also "21th"
// Shortened to "Abcde." where the device speaks English.
std::string EnglishStringOmit(std::string_view str, int length = 5);
// "1.2.10" comes after "1.2.9", and "1.3.0-beta2" before "1.3.0".
VersionComparisonResult CompareVersions(std::string_view versionA, std::string_view versionB);
// Names of the periodic activities. Unknown ones are reported and give "UnknownID" and -1.
std::string ChangePA_ID2Name(int activity_id);
int ChangePA_Name2ID(std::string_view activity_name);

}  // namespace core::Utils

namespace core::Utility {

std::string Number2Thousand(int number);  // likewise
inline std::string GetCalenderStr(int index) { return Utils::GetCalenderStr(index); }

}  // namespace core::Utility
