#pragma once

#include "engine/core/fields.h"
#include "ui/anim/changers/uichangebase.h"

/// A changer between two values.
template <class Value>
class UIChangeBetween : public UIChangeBase
{
public:
    Value from, to;

    void Describe(engine::Fields& f) override
    {
        UIChangeBase::Describe(f);
        f("from", from);
        f("to", to);
    }

protected:
    UIChangeBetween(const Value& start, const Value& end) : from(start), to(end) {}
};

/// Changes the alpha of a widget. A target without a widget gets a plain one, whose alpha those below inherit.
class UIChangeAlpha : public UIChangeBetween<float>
{
public:
    UIChangeAlpha() : UIChangeBetween(0, 1) {}
    void ChangeTarget(float t) override;
};

class UIChangePosition : public UIChangeBetween<engine::vec3>
{
public:
    bool isLocal = true;

    UIChangePosition() : UIChangeBetween(engine::vec3(0), engine::vec3(0)) {}
    void ChangeTarget(float t) override;
    void Describe(engine::Fields& f) override;
};

class UIChangeScale : public UIChangeBetween<engine::vec3>
{
public:
    UIChangeScale() : UIChangeBetween(engine::vec3(1), engine::vec3(1)) {}
    void ChangeTarget(float t) override;
};

class UIChangeSlider : public UIChangeBetween<float>
{
public:
    UIChangeSlider() : UIChangeBetween(0, 1) {}
    void ChangeTarget(float t) override;
};

/// Counts from one number to another in the target's label.
class UIChangeLabelNumber : public UIChangeBase
{
public:
    float fromValue = 0, toValue = 1;
    std::string numberFormat = "253{0}adf";
    bool isShowInt = true;

    void ChangeTarget(float t) override;
    /// The number that the label shows; 0 when it shows none.
    float GetCurrentNumber() const;
    void Describe(engine::Fields& f) override;

private:
    /// What stands for the number in the format. If a format has several of these, only the last kind is filled.
    static constexpr std::string_view NUMBER_FLAGS[] = {"{0}", "%s", "%d"};
};
