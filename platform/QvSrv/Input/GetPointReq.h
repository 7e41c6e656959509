// A point that the user gives a command by picking something that has one.
#pragma once

#include "VOData/Selection.h"

class QVxGetPointReq : public CountedObj
{
public:
    explicit QVxGetPointReq(const PkGePoint3d& point) : m_point(point) {}

    static bool IsSelectionOk(const SmartPtr<VOxSelection>& selection);
    static SmartPtr<QVxGetPointReq> GetRequestFromSelection(const SmartPtr<VOxSelection>& selection); // or null

    const PkGePoint3d& GetPoint() const { return m_point; } // in the coordinates of the scene

private:
    PkGePoint3d m_point;
};
