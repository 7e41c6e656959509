// What a triad input tells: drags with their steps, values that were typed, and the questions before them. Drags write
// themselves into the journal, and happen again from there.
#pragma once

#include "Command/Input/Triad.h"
#include "Command/Triad/TriadModifierNotifier.h"

// --- Parts of several events ----------------------------------------------------------------------------------------

class WAxTriadDragTypeArgs
{
public:
    explicit WAxTriadDragTypeArgs(const WAxTriadZone& zone = {}, bool byProgram = true)
        : m_zone(zone), m_isByProgram(byProgram)
    {
    }

    WAxTriadTypes::EHotZone HotZone() const { return m_zone.hotZone; }
    WAxTriadTypes::EActionType ActionType() const { return m_zone.action; }
    WAxTriadTypes::EAxisType AxisType() const { return m_zone.axis; }
    bool ProgrammaticDrag() const { return m_isByProgram; } // not by the mouse

    // The names in the journal. One that is unknown there leaves the hot zone alone.
    static std::string HotZoneString(WAxTriadTypes::EHotZone zone);
    static std::string ActionString(WAxTriadTypes::EActionType action);
    static std::string AxisString(WAxTriadTypes::EAxisType axis);
    void SetHotZone(const std::string& name);

    void RecordDragType(KUxXmlElement& element) const;
    bool InitializeDragType(const KUxXmlElement& element, std::wstring* error);

    // --- For other modules
    const WAxTriadZone& Zone() const { return m_zone; }

private:
    WAxTriadZone m_zone;
    bool m_isByProgram;
};

// The values of a drag, as numbers and as texts.
class WAxTriadDragDistArgs
{
public:
    explicit WAxTriadDragDistArgs(QVxTriadValues values = {}) : m_values(std::move(values)) {}

    double D1() const { return m_values.values[0]; }
    double D2() const { return m_values.values[1]; }
    double D3() const { return m_values.values[2]; }
    const std::wstring& Equation1() const { return m_values.texts[0]; }
    const std::wstring& Equation2() const { return m_values.texts[1]; }
    const std::wstring& Equation3() const { return m_values.texts[2]; }
    const QVxTriadValues& Values() const { return m_values; }

    void RecordDistEquations(KUxXmlElement& element) const;
    // Reads the texts, and works out the numbers as the triad does.
    bool InitializeDistances(const KUxXmlElement& element, const WAxTriad& triad, bool areAngles, std::wstring* error);

private:
    QVxTriadValues m_values;
};

// --- Questions ------------------------------------------------------------------------------------------------------

class WAxTriadPreStartDragEventArgs : public WAxPreEventArgs, public WAxTriadDragTypeArgs
{
public:
    WAxTriadPreStartDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone, bool byProgram)
        : WAxPreEventArgs(PreDragStart, triad), WAxTriadDragTypeArgs(zone, byProgram)
    {
    }
    std::wstring Description() const override;
};

class WAxTriadPreRestrictedDragEventArgs : public WAxPreEventArgs,
                                           public WAxTriadDragTypeArgs,
                                           public WAxTriadDragDistArgs
{
public:
    WAxTriadPreRestrictedDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone, bool byProgram,
                                       const QVxTriadValues& values)
        : WAxPreEventArgs(PreRestrictedDrag, triad), WAxTriadDragTypeArgs(zone, byProgram), WAxTriadDragDistArgs(values)
    {
    }
    std::wstring Description() const override;
};

class WAxTriadPreEndDragEventArgs : public WAxPreEventArgs, public WAxTriadDragTypeArgs, public WAxTriadDragDistArgs
{
public:
    WAxTriadPreEndDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone, bool byProgram, const QVxTriadValues& values)
        : WAxPreEventArgs(PreDragEnd, triad), WAxTriadDragTypeArgs(zone, byProgram), WAxTriadDragDistArgs(values)
    {
    }
    std::wstring Description() const override;
};

class WAxTriadPreClickEventArgs : public WAxPreEventArgs
{
public:
    WAxTriadPreClickEventArgs(WAxTriad* triad, WAxTriadTypes::EHotZone zone)
        : WAxPreEventArgs(PreClick, triad), m_zone(zone)
    {
        MarkAsPrivate();
    }
    std::wstring Description() const override;

    // --- For other modules
    WAxTriadTypes::EHotZone HotZone() const { return m_zone; }

private:
    WAxTriadTypes::EHotZone m_zone;
};

// --- Drags ----------------------------------------------------------------------------------------------------------

class WAxTriadStartDragEventArgs : public WAxEventArgs, public WAxTriadDragTypeArgs, public WAxIEventScripting
{
public:
    explicit WAxTriadStartDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone = {}, bool byProgram = true)
        : WAxEventArgs(DragStarted, triad, false), WAxTriadDragTypeArgs(zone, byProgram)
    {
    }
    std::wstring Description() const override;
    WAxIEventScripting* ScriptingSupport() override { return this; }
    std::string TypeName() const override { return "WAxTriadStartDragEventArgs"; }
    bool Record(KUxXmlElement& element, std::wstring* error) override;
    bool Initialize(const KUxXmlElement& element, std::wstring* error) override;
};

// What the steps and the ends of drags have in common.
class WAxTriadDragStepEventArgs : public WAxEventArgs,
                                  public WAxTriadDragTypeArgs,
                                  public WAxTriadDragDistArgs,
                                  public WAxIEventScripting
{
public:
    WAxTriad* Triad() const { return static_cast<WAxTriad*>(Subject()); }
    WAxIEventScripting* ScriptingSupport() override { return this; }
    bool Record(KUxXmlElement& element, std::wstring* error) override;

protected:
    WAxTriadDragStepEventArgs(EEvent event, WAxTriad* triad, const WAxTriadZone& zone, bool byProgram,
                              const QVxTriadValues& values)
        : WAxEventArgs(event, triad), WAxTriadDragTypeArgs(zone, byProgram), WAxTriadDragDistArgs(values)
    {
    }

    bool ReadDrag(const KUxXmlElement& element, std::wstring* error); // and no more
    void DragAgain();                                                 // and tells everybody
    void TellEnd();                                                   // of a drag that has happened again
};

class WAxTriadDragEventArgs : public WAxTriadDragStepEventArgs
{
public:
    explicit WAxTriadDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone = {}, bool byProgram = true,
                                   const QVxTriadValues& values = {}, bool dragEndComing = false, bool isPublic = true)
        : WAxTriadDragStepEventArgs(isPublic ? Dragged : DraggedUnchanged, triad, zone, byProgram, values),
          m_isEndComing(dragEndComing)
    {
        if (!isPublic)
            MarkAsPrivate();
    }
    std::wstring Description() const override;
    // The journal holds the start and the end; the steps between them only when it is asked to.
    WAxIEventScripting* ScriptingSupport() override { return IsFlagOn(RecordsSteps) ? this : nullptr; }
    std::string TypeName() const override { return "WAxTriadDragEventArgs"; }
    bool Record(KUxXmlElement& element, std::wstring* error) override;
    bool Initialize(const KUxXmlElement& element, std::wstring* error) override;

    // --- For other modules
    bool DragEndComing() const { return m_isEndComing; } // the button is up

private:
    bool m_isEndComing;
};

// A value outside of the limits, or a text that isn't one.
class WAxTriadRestrictedDragEventArgs : public WAxTriadDragStepEventArgs
{
public:
    explicit WAxTriadRestrictedDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone = {}, bool byProgram = true,
                                             const QVxTriadValues& values = {})
        : WAxTriadDragStepEventArgs(RestrictedDragged, triad, zone, byProgram, values)
    {
    }
    std::wstring Description() const override;
    std::string TypeName() const override { return "WAxTriadRestrictedDragEventArgs"; }
    bool Initialize(const KUxXmlElement& element, std::wstring* error) override;
};

class WAxTriadEndDragEventArgs : public WAxTriadDragStepEventArgs
{
public:
    explicit WAxTriadEndDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone = {}, bool byProgram = true,
                                      bool isCancelled = false, const QVxTriadValues& values = {})
        : WAxTriadDragStepEventArgs(DragEnded, triad, zone, byProgram, values), m_isCancelled(isCancelled)
    {
    }
    std::wstring Description() const override;
    std::string TypeName() const override { return "WAxTriadEndDragEventArgs"; }
    bool Record(KUxXmlElement& element, std::wstring* error) override;
    bool Initialize(const KUxXmlElement& element, std::wstring* error) override;

    // --- For other modules
    bool CancelledByUser() const { return m_isCancelled; }

private:
    bool m_isCancelled;
};

class WAxTriadRestrictedEndDragEventArgs : public WAxTriadDragStepEventArgs
{
public:
    explicit WAxTriadRestrictedEndDragEventArgs(WAxTriad* triad, const WAxTriadZone& zone = {}, bool byProgram = true,
                                                bool isCancelled = false, const QVxTriadValues& values = {})
        : WAxTriadDragStepEventArgs(RestrictedDragEnded, triad, zone, byProgram, values), m_isCancelled(isCancelled)
    {
    }
    std::wstring Description() const override;
    std::string TypeName() const override { return "WAxTriadRestrictedEndDragEventArgs"; }
    bool Initialize(const KUxXmlElement& element, std::wstring* error) override;

    // --- For other modules
    bool CancelledByUser() const { return m_isCancelled; }

private:
    bool m_isCancelled;
};

// --- Everything else ------------------------------------------------------------------------------------------------

class WAxTriadHoverEventArgs : public WAxEventArgs, public WAxIEventScripting
{
public:
    explicit WAxTriadHoverEventArgs(WAxTriad* triad) : WAxEventArgs(TriadHovered, triad, false) {}
    std::wstring Description() const override;
    WAxIEventScripting* ScriptingSupport() override { return IsFlagOn(RecordsSteps) ? this : nullptr; }
    std::string TypeName() const override { return "WAxTriadHoverEventArgs"; }
    bool Record(KUxXmlElement&, std::wstring*) override { return true; }
    bool Initialize(const KUxXmlElement&, std::wstring*) override { return true; }
};

class WAxTriadQuasiActivatedEventArgs : public WAxEventArgs
{
public:
    explicit WAxTriadQuasiActivatedEventArgs(WAxTriad* triad) : WAxEventArgs(QuasiActivated, triad, false) {}
    std::wstring Description() const override;
};

class WAxTriadQuasiDeactivatedEventArgs : public WAxEventArgs
{
public:
    WAxTriadQuasiDeactivatedEventArgs(WAxTriad* triad, uint32_t dimension)
        : WAxEventArgs(QuasiDeactivated, triad, false), m_dimension(dimension)
    {
    }
    uint32_t DeactivatedDimension() const { return m_dimension; }
    std::wstring Description() const override;

private:
    uint32_t m_dimension;
};

class WAxTriadValueChangedArgs : public WAxEventArgs
{
public:
    WAxTriadValueChangedArgs(WAxTriad* triad, uint32_t dimension, std::wstring text, bool isValid)
        : WAxEventArgs(DimensionTextChanged, triad), m_dimension(dimension), m_text(std::move(text)), m_isValid(isValid)
    {
        if (!isValid)
            MarkAsPrivate();
    }
    uint32_t Dimension() const { return m_dimension; }
    const std::wstring& Text() const { return m_text; }
    bool IsValueValid() const { return m_isValid; }
    std::wstring Description() const override;

private:
    uint32_t m_dimension;
    std::wstring m_text;
    bool m_isValid;
};
