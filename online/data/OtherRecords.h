/*
 * Describes data of the server as plain records whose fields bear the names used in the JSON.
 * RECORD and FIELD make them known to the engine, so that FromJson can fill them without code for
 * each type. OtherServerData.cpp keeps some of them in maps, with one of their own fields as the
 * key.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/Record.h"

/// What the server also speaks of. This game asks for none of it.
namespace online {

struct Achievement {
    RECORD(Achievement);
    FIELD(std::int32_t, id);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, achievement_id);
};
struct Partner {
    RECORD(Partner);
    FIELD(std::int32_t, intimacy);
    FIELD(std::int32_t, id);
    FIELD(std::int32_t, partner_id);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, flower_amount);
};
struct PartnerPhoto {
    RECORD(PartnerPhoto);
    FIELD(std::int32_t, id);
    FIELD(std::int32_t, user_id);
    // The key under which PartnerPhotoServerData keeps a photo; the record's own id plays no part
    // there.
    FIELD(std::int32_t, photo_id);
};
struct RoleVote {
    RECORD(RoleVote);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, id);
    FIELD(std::int32_t, amount);
    FIELD(std::string, name);
};
struct ContributeVote {
    RECORD(ContributeVote);
    FIELD(std::int32_t, id);
    FIELD(std::int32_t, partner_id);
    FIELD(std::int32_t, amount);
};
struct Invite {
    RECORD(Invite);
    FIELD(std::int32_t, index);
    FIELD(std::string, invite_user_uuid);
    // InvitationServerData keeps invites by this field, so of two with the same user_id the later
    // one remains.
    FIELD(std::int32_t, user_id);
    FIELD(std::string, invite_user_name);
    FIELD(std::vector<std::int32_t>, stage_award);
    FIELD(std::int32_t, id);
    FIELD(std::string, invite_user_channel);
    FIELD(std::int32_t, invite_user_unlock);
    FIELD(std::int32_t, invite_stamp);
};
// Kept as a single record, not in a map: each one that comes replaces the last.
struct CodeInvite {
    RECORD(CodeInvite);
    FIELD(std::int32_t, user_id);
    FIELD(std::string, invite_code);
    FIELD(std::vector<std::int32_t>, stage_award);
    FIELD(std::int32_t, id);
};
struct Gags {
    RECORD(Gags);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, gags_id);
};
struct ChapterCoupon {
    RECORD(ChapterCoupon);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, id);
    FIELD(std::string, coupon_id);
    // The key in CouponServerData, handed over as a pointer to an int member, so a field of
    // another type wouldn't compile there.
    FIELD(std::int32_t, batch);
};
struct ServerListData {
    // Needs a RECORD of its own, since the list below is read element by element.
    struct Servers {
        RECORD(Servers);
        FIELD(std::int32_t, area);
        FIELD(std::string, name);
        FIELD(std::int32_t, status);
    };
    RECORD(ServerListData);
    FIELD(std::vector<Servers>, servers);
    FIELD(std::string, qq);
    FIELD(std::int32_t, notice_version);
    FIELD(bool, isRandomServers);
};
struct VersionData {
    RECORD(VersionData);
    FIELD(std::string, version);
};
struct TaskIntegral {
    RECORD(TaskIntegral);
    FIELD(std::string, task_type);
    FIELD(std::vector<std::int32_t>, stage_award);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, id);
    FIELD(std::int32_t, points);
};
struct VideoTimeline {
    /// A text and two numbers
    using Moment = std::array<engine::Json, 3>;
    RECORD(VideoTimeline);
    // The entries of a moment differ in type, so they stay Json and whoever reads them has to
    // convert each one.
    FIELD(std::vector<Moment>, timeLine);
};
struct new_award {
    RECORD(new_award);
    FIELD(std::int32_t, user_id);
    FIELD(std::int32_t, item_id);
    FIELD(std::int32_t, amount);
    FIELD(bool, bool_lock);
    FIELD(std::string, params, "empty");
    FIELD(std::int32_t, id);
};

}  // namespace online
