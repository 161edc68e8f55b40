#pragma once

#include "boot/events/EventId.h"

namespace runtime {

/// The events of the game: when they are sent, and with what payload. "info" is a pooled `boot::MessengerInfo`; where
/// none is named there is none. All ids share one space of numbers with those of the boot layer.
struct AZorvEventName {
    // The guide, and keys and pads
    static constexpr boot::EventId EVENT_ON_TRIGGER_GUIDE{0x7};  ///< a step of the guide begins; info
    /// the player confirmed a step; its tutorial row
    static constexpr boot::EventId EVENT_ON_TRIGGER_GUIDE_FINISHED{0x8};
    /// the player did what the guide waits for; info
    static constexpr boot::EventId EVENT_ON_ACTIVE_TRIGGER_GUIDE_FINISHED{0x9};
    static constexpr boot::EventId EVENT_ON_ACTIVE_HANDLE{0xa};    ///< keys and pads are in use from now on
    static constexpr boot::EventId EVENT_ON_UNACTIVE_HANDLE{0xb};  ///< keys and pads are no longer in use
    static constexpr boot::EventId EVENT_ON_SPAWN_CARD_SUC{0xc};   ///< a card stands in the hand
    static constexpr boot::EventId EVENT_ON_BAN_FIND_KEYS{0xd};    ///< the focus may not move
    static constexpr boot::EventId EVENT_ON_FIND_KEYS{0xe};        ///< the focus may move again

    // The duel
    static constexpr boot::EventId EVENT_ON_BATTLE_CARD_SELECTED{0x10001};  ///< the battle cards are chosen
    static constexpr boot::EventId EVENT_ON_ROUND_OVER{0x1000a};            ///< a round is over; nobody sends it
    static constexpr boot::EventId EVENT_ON_CYCLE_OVER{0x1000b};            ///< a cycle is over; info
    static constexpr boot::EventId EVENT_ON_GAME_OVER{0x1000c};             ///< a duel is won or lost
    static constexpr boot::EventId EVENT_ON_ALL_SKILL_DONE{0x1000d};        ///< no task is left to run
    static constexpr boot::EventId EVENT_ON_FIRST_SKILL_RUN{0x1000e};       ///< the first task is queued
    /// a card or soldier that carries buffs is gone; info
    static constexpr boot::EventId EVENT_ON_BUFF_OBSERVER_DIE{0x1000f};
    /// heroes and cards of a battle are there
    static constexpr boot::EventIdNotReturn EVENT_ON_CHARACTER_AND_POKER_LOADED{0x1001a};
    /// a soldier that carries triggers appeared; info
    static constexpr boot::EventIdNotReturn EVENT_ON_TIGGEROBSERVER_SPAWN{0x1001b};
    /// the player's piles are filled outside a battle
    static constexpr boot::EventIdNotReturn EVENT_ON_OUT_BATTLE_POKER_LOAD{0x1001c};
    /// the player busts while drawing; info
    static constexpr boot::EventIdNotReturn EVENT_ON_DARW_STATE_BOOM{0x1001d};
    /// a side is bust as its soldiers are made; info, intParam1: 1 player, 2 enemy
    static constexpr boot::EventIdNotReturn EVENT_ON_BATTLE_STATE_BOOM{0x1001e};
    static constexpr boot::EventId EVENT_WILL_CARD_MOVE{0x50000};          ///< a card will move between piles; info
    static constexpr boot::EventId EVENT_DID_CARD_MOVE{0x50001};           ///< a card moved between piles; info
    static constexpr boot::EventId EVENT_CARD_GENERATE{0x50002};           ///< nobody sends it
    static constexpr boot::EventId EVENT_CARD_ZERO{0x50003};               ///< a draw emptied the draw pile; info
    static constexpr boot::EventId EVENT_ENEMY_OR_PLAYER_CHANGE{0x50004};  ///< it is the other side's turn
    static constexpr boot::EventId EVENT_PLAYER_STATE_CHANGE{0x50005};     ///< the player's machine is in another state
    static constexpr boot::EventId EVENT_ENEMY_STATE_CHANGE{0x50006};      ///< the enemy's machine is in another state
    /// piles or points changed, the views follow
    static constexpr boot::EventId EVENT_CARD_EFFECTS_REFRESH_UI{0x50007};
    static constexpr boot::EventId EVENT_ON_ENTER_WAIT_BATTLE{0x50008};  ///< a side waits for the battle; info
    static constexpr boot::EventId EVENT_ON_ROUND_END{0x50009};          ///< the player's round ends; info
    static constexpr boot::EventId EVENT_ON_ACE_CHANGED{0x5000b};        ///< an ace changed between 1 and 11; info
    static constexpr boot::EventId EVENT_ON_REFRESH_CARD_POINT_COMPLETE{0x50010};  ///< the point display is up to date
    static constexpr boot::EventId EVENT_PLAYER_CYCLE_START{0x50011};              ///< the player's cycle starts

    // The battle round. It shares two numbers with the duel, but never a handler: those have results, these have none.
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_PREPARE{0x5000c};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_MOVING{0x5000d};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_MOVING_COMPLETE{0x5000e};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ATTACK_START{0x5000f};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ATTACK{0x50010};
    static constexpr boot::EventIdNotReturn EVENT_ON_BATTLE_ATTACK_CACULATE{0x50011};  ///< right after the attack
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ATTACK_END{0x50012};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ATTACK_ROLE{0x50013};  ///< the winners strike the hero
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ROUND_END{0x50014};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_PLAYER_DIE{0x50015};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ENEMY_DIE{0x50016};
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_CREATE_MONSTER{0x50017};  ///< soldiers are made
    static constexpr boot::EventIdNotReturn EVENT_ON_GAME_BATTLE_ROUND_START{0x50018};

    // What the hero owns, and his numbers
    static constexpr boot::EventId EVENT_ON_ROLE_MAX_HP_CHANGE{0xf};      ///< the maximum of hit points fell; info
    static constexpr boot::EventId EVENT_ON_POTION_CHANGE{0x50019};       ///< info when one came, nothing when one went
    static constexpr boot::EventId EVENT_ON_CAHNGE_REMAINS{0x5001a};      ///< a relic came or went; info
    static constexpr boot::EventId EVENT_ON_CAHNGE_ROLESKILLS{0x5001b};   ///< info
    static constexpr boot::EventId EVENT_ON_CHANGE_OWNER_CARDS{0x5001c};  ///< the deck changed
    static constexpr boot::EventIdNotReturn EVENT_ON_COMBAT_STATISTICS{0x5001d};
    static constexpr boot::EventId EVENT_ON_CHANGE_BOSSSKILLS{0x5001e};  ///< info
    static constexpr boot::EventId EVENT_ON_EFFECTS_BET{0x5001f};        ///< the player waits, effects may be bet
    /// the player's area takes clicks, or no longer
    static constexpr boot::EventId EVENT_ON_PLAYER_ARAE_INTERACTIVE_CHANGE{0x50020};
    static constexpr boot::EventIdNotReturn EVENT_MAX_POINT_CHANGE{0x50021};  ///< info
    static constexpr boot::EventId EVENT_ON_ACHIEVE_INITIALIZED{0x60001};
    static constexpr boot::EventId EVENT_ON_ROLE_GOLD_CHANGE{0x100001};     ///< info
    static constexpr boot::EventId EVENT_ON_ROLE_HP_CHANGE{0x100002};       ///< info
    static constexpr boot::EventId EVENT_ON_ROLE_DIAMOND_CHANGE{0x100006};  ///< info
    static constexpr boot::EventId EVENT_ON_ROLE_RATIO_CHANGE{0x100007};    ///< info

    // Something flies to its owner; info
    static constexpr boot::EventId EVENT_ON_FLYBOSS_SKILL_TO_OWNER{0x10};
    static constexpr boot::EventId EVENT_ON_FLYCARD_TO_OWNER{0x100003};
    static constexpr boot::EventId EVENT_ON_FLYREMAINS_TO_OWNER{0x100004};
    static constexpr boot::EventId EVENT_ON_FLYPOTION_TO_OWNER{0x100005};
};

struct EventName {
    static constexpr boot::EventId EVENT_CS_NET_START{0x0};           ///< nobody sends it
    static constexpr boot::EventId EVENT_CS_NET_CONNECTED{0x900001};  ///< the socket is connected; info
    static constexpr boot::EventId EVENT_CS_NET_CLOSE{0x900002};      ///< the socket is closed
    static constexpr boot::EventId EVENT_CS_NET_RECEIVE{0x900003};    ///< a socket message came; info
    /// an entity with an id above 10000 is shown; the id
    static constexpr boot::EventId EVENT_CS_PRELOAD_SUCCESS{0x900004};
    static constexpr boot::EventId EVENT_LOGIN_SUCC{0x20000};   ///< the store's login succeeded
    static constexpr boot::EventId EVENT_CAMERA_SCAN{0x30000};  ///< nobody sends it
    static constexpr boot::EventId EVENT_LANGUAGE_CHANGE{0x40000};
    static constexpr boot::EventId EVENT_ON_UNLOCK_PVP{0x40001};  ///< a hero was added, duels with others may open
};

/// The login messages of the socket: 0x10000 + the message's number. Nobody uses them.
struct ProtoEventName {
    static constexpr boot::EventId EVENT_NET_USERLOGININFOREQ_1_0{0x10000};
    static constexpr boot::EventId EVENT_NET_GSLOGICLOGINREQ_1_1{0x10001};
    static constexpr boot::EventId EVENT_NET_GAMELOGINREQUESTREQ_1_2{0x10002};
    static constexpr boot::EventId EVENT_NET_CREATEROLEREQ_1_3{0x10003};
    static constexpr boot::EventId EVENT_NET_KICKOUTCLIENTRESP_1_4{0x10004};
    static constexpr boot::EventId EVENT_NET_GSEXITACCOUNTREQ_1_5{0x10005};
    static constexpr boot::EventId EVENT_NET_GSEXITROLEREQ_1_6{0x10006};
};

}  // namespace runtime
