#pragma once

#include "action/data/zoactiondata.h"
#include "model/zomodelbonedef.h"

/// The base of records that move an attachment to other hang points.
class ActionHangerData : public ZoActionData
{
public:
    std::string AttachName = ZoModelBoneDef::RightHandHanger;     // the attachment's hanger
    std::string AttachedNode = ZoModelBoneDef::HHRightHandWeapon; // the point on the model
    std::string AttachNode = ZoModelBoneDef::CCWeapon;            // the point on the attachment

    void Describe(engine::Fields& f) override;

protected:
    using ZoActionData::ZoActionData;
};

/// Hangs an attachment on another point of the model. If the attachment is a character, it also plays an action.
class ZoActionStartOprationData
    : public ActionDataKind<ZoActionStartOprationData, ZoActionDataType::StartOpration, ActionHangerData>
{
public:
    const std::string& LogicBar() const { return mLogicBar; }
    void LogicBar(std::string name);
    std::uint32_t LogicBarHashCode() const { return mLogicBarHashCode; }

    void Describe(engine::Fields& f) override;

private:
    std::string mLogicBar;
    std::uint32_t mLogicBarHashCode = 0;
};

/// Lets an attachment float along with a point on the model.
class ZoActionAttachHomingData
    : public ActionDataKind<ZoActionAttachHomingData, ZoActionDataType::AttachHoming, ActionHangerData>
{
};

/// Lets an attachment circle the character. The point on the model is stored, but not used.
class ZoActionAttachSurroundData
    : public ActionDataKind<ZoActionAttachSurroundData, ZoActionDataType::AttachSurround, ActionHangerData>
{
public:
    ZoActionAttachSurroundData() { AttachedNode = ZoModelBoneDef::HHFuKong; }
};

/// Plays an action on the character that hangs on a hanger, or stops one of its layers.
class ZoActionEntityAttachActionData
    : public ActionDataKind<ZoActionEntityAttachActionData, ZoActionDataType::EntityAttachAction>
{
public:
    std::string AttachName = ZoModelBoneDef::RightHandHanger;
    bool PlayOrStop = true;

    /// The name of the action to play.
    const std::string& LogicBar() const { return mLogicBar; }
    void LogicBar(std::string name);
    std::uint32_t LogicBarHashCode() const { return mLogicBarHashCode; }

    /// The layer to stop.
    ZoACTIONLAYER GetLayer() const;
    /// The name of the layer to stop.
    std::string Layer() const;
    /// Sets the layer to stop by its name. Any other text changes nothing.
    void Layer(std::string_view name);

    void Describe(engine::Fields& f) override;

private:
    void Copy(const ZoActionData& sameKind) override;

    std::string mLogicBar;
    std::uint32_t mLogicBarHashCode = 0;
    ZoACTIONLAYER mLayer = ZoACTIONLAYER::NONE;
};
