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
    enum EPlace : uint32_t // of what is dropped on an entry of the browser
    {
        Above = 2,
        Below = 4,
        Onto = 8,
    };
    static constexpr int kNoPlace = INT_MAX; // both coordinates of a cursor point that nobody has given

    ZOxDataObject(CWnd* window, CPoint point) : m_operation(Drop), m_window(window), m_point(point) {}
    // The target is what the user had selected.
    ZOxDataObject(const COleDataObject& data, SmartPtr<ZOxSelection> target, uint32_t operation, bool accept)
        : m_data(data), m_target(std::move(target)), m_operation(operation), m_accept(accept)
    {
    }
    // Or over what the mouse is in the window.
    ZOxDataObject(const COleDataObject& data, SmartPtr<ZOxSelection> target, CWnd* window, CPoint point,
                  uint32_t position, bool accept)
        : m_data(data), m_target(std::move(target)), m_operation(Drop), m_accept(accept), m_window(window),
          m_point(point), m_position(position)
    {
    }

    const COleDataObject& GetDataObject() const { return m_data; }
    const SmartPtr<ZOxSelection>& GetSelection() const { return m_target; } // null without one
    uint32_t GetOperation() const { return m_operation; }
    CWnd* GetDropWindow() const { return m_window; }
    CPoint GetPoint() const { return m_point; } // in the window
    CPoint GetCursorPointOnView() const { return m_cursorPointOnView; }

    uint32_t GetPosition() const { return m_position; } // the half of the target in which the mouse is
    uint32_t GetDropType() const { return m_dropType; } // where the command will put it: the browser marks that place
    void SetDropType(uint32_t type) { m_dropType = type; }
    void SetDropEffect(uint32_t effect) { m_dropEffect = effect; }

    bool GetAccept() const { return m_accept; }
    bool GetAccepted() const { return m_isAccepted; }
    void SetAccepted(bool isAccepted) { m_isAccepted = isAccepted; }

    const ZOxProcessChangeRequestInfo& GetChangeRequestInfo() const { return m_changeRequestInfo; }
    void SetChangeRequestInfo(const ZOxProcessChangeRequestInfo& info) { m_changeRequestInfo = info; }

    // --- For other modules
    void SetCursorPointOnView(CPoint point) { m_cursorPointOnView = point; }
    uint32_t GetDropEffect() const { return m_dropEffect; } // see ZOxSourceObject

private:
    COleDataObject m_data;
    SmartPtr<ZOxSelection> m_target;
    uint32_t m_operation;
    bool m_accept = false;
    bool m_isAccepted = false;
    CWnd* m_window = nullptr;
    CPoint m_point;
    uint32_t m_position = 0;
    uint32_t m_dropType = 0;
    uint32_t m_dropEffect = 0;
    CPoint m_cursorPointOnView{kNoPlace, kNoPlace};
    ZOxProcessChangeRequestInfo m_changeRequestInfo;
};
