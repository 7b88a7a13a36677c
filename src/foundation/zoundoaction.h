#pragma once

/// A step of editing that can be taken back and made again.
class ZoUndoAction
{
public:
    virtual ~ZoUndoAction() = default;
    virtual void Release() {}
    virtual bool Undo() { return true; }
    virtual bool Redo() { return true; }
};
