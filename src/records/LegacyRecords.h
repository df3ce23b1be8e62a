#pragma once
// The game doesn't use this yet.
// What a few records can do beside holding their fields.
#include <string>
#include <string_view>

namespace Game::Proto {

class ConfAbyssalGemQuestData;
class ConfBingoActivityData;
class ConfCoinBonanzaActivityData;
class ConfServerMiniGameData;
class ConfTennisDuelManagerData;
class OperationItem;

// Fill a record from the Base64 text of the layout that came before protobuf. Fields that the old layout
// didn't have keep their values. Throw std::invalid_argument when the text is no Base64.
void Deserialize(ConfAbyssalGemQuestData& record, std::string_view text);
void Deserialize(ConfBingoActivityData& record, std::string_view text);
void Deserialize(ConfCoinBonanzaActivityData& record, std::string_view text);
void Deserialize(ConfServerMiniGameData& record, std::string_view text);
void Deserialize(ConfTennisDuelManagerData& record, std::string_view text);

// One line of the main values, to the log.
void LogData(const ConfAbyssalGemQuestData& record);
void LogData(const ConfTennisDuelManagerData& record);

// A recorded operation is its kind × UsePropOffset + the item used, or the kind alone.
inline constexpr int UsePropOffset = 10000;
int OpType(const OperationItem& item);
int PropType(const OperationItem& item);  // -1 without an item

}  // namespace Game::Proto
