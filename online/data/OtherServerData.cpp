/*
 * Keeps coupons, partner photos and invitations in maps that are filled by handlers registered in
 * the constructors. For coupons and photos the plain name replaces the whole map, while names with
 * an underscore add to it; invites are added under both names.
 */
#include "online/data/OtherServerData.h"

#include "engine/data/Text.h"

namespace online {

namespace {

/// A list of them; each takes the place of the one with the same key.
template <class T>
ServerData::Handler AddTo(std::map<int, T>& all, int T::*key) {
    // The map is held by reference, so the handler is valid only as long as the object that owns
    // the map.
    return [&all, key](const engine::Json& value) {
        for (T& one : engine::FromJson<std::vector<T>>(value)) all[one.*key] = std::move(one);
    };
}

template <class T>
ServerData::Handler Replace(std::map<int, T>& all, int T::*key) {
    return [&all, key](const engine::Json& value) {
        // Filled aside and moved in at the end: if the value can't be read, the exception leaves
        // the old map whole. An empty list empties it.
        std::map<int, T> fresh;
        AddTo(fresh, key)(value);
        all = std::move(fresh);
    };
}

}  // namespace

CouponServerData::CouponServerData() {
    Handlers["chapter_coupon"] = Replace(_dataDic, &ChapterCoupon::batch);
    Handlers["_chapter_coupon"] = AddTo(_dataDic, &ChapterCoupon::batch);
}

const ChapterCoupon* CouponServerData::GetDataByBatch(int batch) const {
    const auto found = _dataDic.find(batch);
    return found == _dataDic.end() ? nullptr : &found->second;
}

PartnerPhotoServerData::PartnerPhotoServerData() {
    Handlers["partner_photo"] = Replace(_partnerPhotoDatas, &PartnerPhoto::photo_id);
    Handlers["_partner_photos"] = AddTo(_partnerPhotoDatas, &PartnerPhoto::photo_id);
    // Takes a single photo, where "_partner_photos" takes a list.
    Handlers["_partner_photo"] = [this](const engine::Json& value) {
        const auto photo = engine::FromJson<PartnerPhoto>(value);
        _partnerPhotoDatas[photo.photo_id] = photo;
    };
}

InvitationServerData::InvitationServerData() {
    Handlers["invite"] = Handlers["_invite"] = AddTo(inviteDic, &Invite::user_id);
    Handlers["code_invite"] = Handlers["_code_invite"] = [this](const engine::Json& value) {
        codeInvite = engine::FromJson<CodeInvite>(value);
    };
    Handlers["SetProgress"] = [this](const engine::Json& value) {
        for (const auto& [name, reached] : value.AsObject()) {
            // The names are ids written as text: {"12": 3} sets progress[12] to 3. A name that
            // isn't a number becomes 0 and is skipped.
            const int id = engine::ReadNumber<int>(name).value_or(0);
            if (id != 0) progress[id] = static_cast<int>(reached.AsInt());
        }
    };
}

// Gives 0 for an id without an entry, the same as for one whose progress is 0.
int InvitationServerData::GetProgressById(int id) const {
    const auto found = progress.find(id);
    return found == progress.end() ? 0 : found->second;
}

}  // namespace online
