// What is pasted or dragged, and where to. Commands are asked first whether they can take it; only with the accept flag
// they also say which change request takes it over.
#pragma once

#include "KU/Selection.h"
#include "MFC/OleDataObject.h"
#include "MFC/Wnd.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"

#include <climits>

class ZOxDataObject
{
public:
    enum EOperation : uint32_t
    {
        Paste = 8,
        Drop = 32,
        PasteInDocument = 0x100, // only of what lies in the same document
    };
    static constexpr int kNoPlace = INT_MAX; // both coordinates of a cursor point that nobody has given

    ZOxDataObject(CWnd* window, CPoint point) : m_operation(Drop), m_window(window), m_point(point) {}
    // The target is what the user had selected.
    ZOxDataObject(const COleDataObject& data, SmartPtr<ZOxSelection> target, uint32_t operation, bool accept)
        : m_data(data), m_target(std::move(target)), m_operation(operation), m_accept(accept)
    {
    }

    const COleDataObject& GetDataObject() const { return m_data; }
    const SmartPtr<ZOxSelection>& GetSelection() const { return m_target; } // null without one
    uint32_t GetOperation() const { return m_operation; }
    CWnd* GetDropWindow() const { return m_window; }
    CPoint GetPoint() const { return m_point; } // in the window
    CPoint GetCursorPointOnView() const { return m_cursorPointOnView; }
    void SetCursorPointOnView(CPoint point) { m_cursorPointOnView = point; }

    bool GetAccept() const { return m_accept; }
    bool GetAccepted() const { return m_isAccepted; }
    void SetAccepted(bool isAccepted) { m_isAccepted = isAccepted; }

    const ZOxProcessChangeRequestInfo& GetChangeRequestInfo() const { return m_changeRequestInfo; }
    void SetChangeRequestInfo(const ZOxProcessChangeRequestInfo& info) { m_changeRequestInfo = info; }

private:
    COleDataObject m_data;
    SmartPtr<ZOxSelection> m_target;
    uint32_t m_operation;
    bool m_accept = false;
    bool m_isAccepted = false;
    CWnd* m_window = nullptr;
    CPoint m_point;
    CPoint m_cursorPointOnView{kNoPlace, kNoPlace};
    ZOxProcessChangeRequestInfo m_changeRequestInfo;
};
