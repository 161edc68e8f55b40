#pragma once

#include "online/data/DataBase.h"
#include "online/data/OtherRecords.h"

/// What the server also keeps of players. In this game no data leads here: `MainSceneData` would name them.
namespace online {

class CouponServerData : public DataBase<std::map<int, ChapterCoupon>> {
public:
    CouponServerData();
    /// By their batch.
    const std::map<int, ChapterCoupon>& ReadData() const override { return _dataDic; }
    /// Null when there is none.
    const ChapterCoupon* GetDataByBatch(int batch) const;

private:
    std::map<int, ChapterCoupon> _dataDic;
};

class PartnerPhotoServerData : public DataBase<std::map<int, PartnerPhoto>> {
public:
    PartnerPhotoServerData();
    const std::map<int, PartnerPhoto>& ReadData() const override { return _partnerPhotoDatas; }
    bool GetIsUnlock(int photoId) const { return _partnerPhotoDatas.contains(photoId); }

private:
    std::map<int, PartnerPhoto> _partnerPhotoDatas;
};

class InvitationServerData : public DataBase<std::map<int, Invite>> {
public:
    InvitationServerData();
    /// By the players who were invited.
    const std::map<int, Invite>& ReadData() const override { return inviteDic; }
    int GetInviteLength() const { return static_cast<int>(inviteDic.size()); }
    int GetProgressById(int id) const;
    const std::string& GetCodeInviteCode() const { return codeInvite.invite_code; }

private:
    std::map<int, Invite> inviteDic;
    std::map<int, int> progress;
    CodeInvite codeInvite;
};

}  // namespace online
