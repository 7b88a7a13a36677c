#pragma once

#include "engine/core/node.h"
#include "ui/controls/text/dlgbgcontent.h"

/// Gives a target one of 2^n authored looks, by which of n watched nodes are hidden.
class UIObjectState : public engine::Component
{
public:
    struct State
    {
        std::string stateName;
        int stateIndex = 0;
        engine::vec3 position{0}, rotation{0}, scale{1};
        engine::Color color = engine::WHITE;
        int width = 100, height = 100;

        void Describe(engine::Fields& f);
    };

    bool changePosition = true, changeRotation = false, changeScale = false;
    bool changeColor = false, changeWidth = false, changeHeight = false;
    std::vector<engine::Ref<engine::Node>> objs; // bit i of a state's index is set while node i is hidden
    State curState;
    std::vector<State> states;
    engine::Ref<engine::Transform> mTarget; // the own node unless set

    void Init();
    void RefreshObjectState();
    void SelectState(int index);
    int CurStateIndex() const { return mCurStateIndex; }
    /// For authors: makes the states if there are none, and names each after what it shows and hides.
    void InitState();

    void Created();
    void Describe(engine::Fields& f) override;

private:
    void ApplyToTransform(const State& state);
    void ApplyToWidget(const State& state);
    void Complain(const std::string& mistake) const;

    int mCurStateIndex = 0;
    engine::Ref<DlgBgContent> mDlgBgContent; // the nearest at or above its node
};

/// Stands on a watched node, and tells the states that depend on it when it is shown or hidden.
class UIObject : public engine::Component
{
public:
    std::vector<engine::Ref<UIObjectState>> objectStates;

    void AddUIObjectState(UIObjectState* state);
    void RefreshObjectStates();

    void Enabled();
    void Disabled();

protected:
    void Dead() override;
};
