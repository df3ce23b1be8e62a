/*
 * Gives names to the numbers that stand at the start of a message's payload. M3Frames and
 * M3Network handle the code as a plain int and don't compare it with this list, so Next also hands
 * on a number that has no name here.
 */
#pragma once
// What the game and its server say to each other, by number.
#include "core/NamedEnum.h"

namespace net {

// Both sides must mean the same by a number, so each value is written out, and adding or moving a
// name leaves the others as they are. A name without a value would take the one before it plus
// one: put after Union_GetInfo = 10007 it would become 10008, which is Union_GetList, and C++
// accepts such doubles. The numbers have gaps, such as 10025, and names with the same beginning
// are not always neighbours: Union_SetHead = 10074 stands between Dragon_Robot_List and
// Achievement_Report. A range of numbers therefore doesn't tell what a message belongs to.
NAMED_ENUM(M3NetCode, int32_t, Login = 1000, Event_Upload = 10001, Union_SetName = 10004,
           Union_Create = 10005, Union_Update = 10006, Union_GetInfo = 10007, Union_GetList = 10008,
           Union_GetMembers = 10009, Union_Join = 10010, Union_Quit = 10011, Union_Job = 10012,
           Union_ReviewList = 10013, Union_JoinReview = 10014, Union_DeleteMemer = 10015,
           Union_GetSelf = 10016, Union_LeaveMessage = 10017, Union_ReceiveMessage = 10018,
           Union_RequestMessage = 10019, Union_ReplyMessage = 10020, Union_ReplyListMessage = 10021,
           Union_ReceiveReplyMessage = 10022, Union_OnChageUnionState = 10023, Union_BasicInfo = 10024,
           Union_CurrentSeverTime = 10026, Union_ActivityConfig = 10027, Union_MaxLevel = 10031,
           Union_ClaimShare = 10040, Union_BuyShare = 10041, Union_GVE_Config = 10042,
           Union_GVE_ReportProgress = 10043, Union_GVE_AllProgress = 10044, Union_GVE_Claim = 10045,
           Union_GVG_Config = 10050, Union_GVG_Report = 10051, Union_GVG_GroupRank = 10052,
           Union_GVG_ClanRank = 10053, Union_GVG_Push_RankChange = 10054, Union_Online_num = 10055,
           Appsflyer_Install_Adid = 10065, Dragon_Robot_List = 10073, Union_SetHead = 10074,
           Achievement_Report = 10077, Achievement_RequestInfo = 10078, Search_Friend = 10079,
           Send_Add_Friend_Request = 10080, Request_Add_Friend_List = 10081, Reply_Add_Friend_Request = 10082,
           Show_Friend_List = 10083, Romove_Friend = 10084, Union_GetRobot = 10085,
           Union_ReleaseRobot = 10086, Union_Compensations = 10088, Union_Compensation_Claim = 10089,
           Union_Logout = 10109, Recommend_Friend_List = 10120, Send_Card = 10123, Get_Card_List = 10124,
           Claim_Card = 10125, Union_GVG_Medal_Report = 10127, Dragon_Get_Cur_User_Progress = 10128,
           Dragon_Get_Invite_List = 10129, Dragon_Invite_User = 10130, Dragon_Reply_Invite = 10131,
           Dragon_All_Groups = 10132, Dragon_User_Recommend = 10133, Dragon_User_Dismiss = 10134,
           Dragon_Progress_Report = 10135, Jackpot_Config = 10142, Jackpot_Report = 10143,
           Jackpot_Rank = 10144, Jackpot_Reward = 10145,
           Weekly_Contest_Report_Player_Weekly_Level_Num = 10146,
           Weekly_Contest_Pull_Player_Rank_Info = 10147, Union_UpdateReactionInfo = 10149,
           Union_SendReaction = 10153, Union_MessageReactionInfo = 10154, Union_CancelRequest = 10157,
           Sorvane_Ascent_Pull_Config = 10158, Sorvane_Ascent_Entry = 10159,
           Sorvane_Ascent_Report_Player_Score = 10160, Sorvane_Ascent_Pull_Player_Rank_Info = 10161)

}  // namespace net
