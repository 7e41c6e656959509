// The triad as an input of a command: the user drags it in the scene or types its values, and the command hears of both
// through the same events.
//
// It keeps a text for each of its value fields. What the triad does is its view's; see
// Command/Triad/TriadModifierImpl.h.
#pragma once

#include "Command/Triad/TriadModifierNotifier.h"
#include "MFC/String.h"
#include "Vy-Qoj/Entity.h"
#include "ZOUI/Interaction/Modifier.h"
#include "ZOUI/TriadValueRestriction.h"
#include "tqu/Ref.h"

#include <map>
#include <memory>
#include <optional>
#include <unordered_map>

class KYxReal;
class KYxUnitComplex;
class KYxUnitContext;
class QVxTriadListener;
class QVxWAxRVECState;
class QVxWAxTriadModifierImpl;
class WAxInputTypeFactory;
class WAxTriad;
class ZOxSceneDoc;

// Makes events of what the triad reports.
class WAxTriadModifierNotifier : public QVxTriadModifierNotifier
{
public:
    explicit WAxTriadModifierNotifier(WAxTriad& triad) : m_triad(triad) {}

    bool OnPreDragStart(const WAxTriadZone& zone) override;
    void OnDragStart(const WAxTriadZone& zone, bool byProgram) override;
    void OnDrag(const WAxTriadZone& zone, const QVxTriadValues& values) override;
    bool OnPreRestrictedDrag(const WAxTriadZone& zone, const QVxTriadValues& values) override;
    void OnRestrictedDrag(const WAxTriadZone& zone, const QVxTriadValues& values) override;
    bool OnPreDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values) override;
    void OnDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values, bool isCancelled,
                   const PkGeMatrix3d& applied) override;
    void OnRestrictedDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values, bool isCancelled,
                             const PkGeMatrix3d& applied) override;
    void OnClick(const WAxTriadZone& zone) override;
    void OnMouseHover() override;
    void OnValueChanged(const WAxTriadZone& zone, const QVxTriadValues& values, bool isChanged) override;
    void OnActiveDimensionChanged(uint32_t field) override;
    void OnSynchronizeValueEntry(const WAxTriadZone& zone, CCmdTarget* fields, const std::wstring& key1,
                                 const std::wstring& key2) override;

    void Disconnect() { ++m_silences; } // the triad is being destroyed

    // While one exists, the change comes from the framework, and nothing is reported back.
    class Silence
    {
    public:
        explicit Silence(WAxTriadModifierNotifier& notifier) : m_notifier(notifier) { ++m_notifier.m_silences; }
        Silence(const Silence&) = delete;
        Silence& operator=(const Silence&) = delete;
        ~Silence() { --m_notifier.m_silences; }

    private:
        WAxTriadModifierNotifier& m_notifier;
    };

private:
    bool HasMoved(const PkGeMatrix3d& applied) const; // since the drag began

    WAxTriad& m_triad;
    bool m_isByProgram = false; // the drag that is going on
    int m_silences = 0;
};

class WAxTriad : public WAxModifier
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;
    using EFreeMoveType = WAxTriadTypes::EFreeMoveType;

    // The masks are those of QVxTriadModifier.
    WAxTriad(WAxInteractor* interactor, std::wstring name, WAxToken token, std::wstring factory, uint32_t selectable,
             uint32_t associated, const PkGeMatrix3d& start);
    ~WAxTriad() override;

    static WAxInputTypeFactory* TriadTypeFactory();
    // Null when no factory has the key.
    static WAxTriad* MakeFromTriadFactory(const std::wstring& key, WAxInteractor* interactor, const std::wstring& name);

    QVxWAxTriadModifierImpl* GetTriadView() const { return m_view.get(); }
    WAxTriadModifierNotifier& GetNotifier() const { return *m_notifier; }
    ZOxSceneDoc* SceneDoc() const; // null without an interactor

    // --- As an input
    std::wstring Type() const override;
    std::wstring Factory() const override { return m_factory; }
    WAxToken Value() const override; // whether it has moved
    bool Satisfied() const override;
    void DescribeUsingXml(KUxXmlElement&) const override {} // it is made anew by its factory
    void ExportProperties(KUxXmlElement& element, const WAxEventArgs* args) const override;
    bool ImportProperties(const KUxXmlElement& element, std::wstring* error) override;
    void OnInteractorTerminate() override;
    void OnPreRequestExecute() override;
    void OnRequestFailed() override;
    void OnActivated() override;
    void OnDeactivated() override;
    ZOxState* GetZedadaroState() override;

    // --- As a modifier
    PkGePoint3d Position() const override;
    PkGePoint3d ZeroPosition() const override;
    PkGePoint3d DimensionPosition(ZOxView* view, uint32_t dimension) const override;
    PkGePoint3d DimensionClientPosition(ZOxView* view, uint32_t dimension) const override;
    uint32_t Dimensions() const override;
    uint32_t ActiveDimension() const override { return m_activeDimension; }
    void ActivateDimension(uint32_t dimension) override { ActivateDimension(dimension, false); }
    std::wstring GetDimensionText(uint32_t dimension) const override;
    void SetDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text) override;
    void SetDimensionText_Old(uint32_t dimension, const std::wstring& text) override;
    bool GetValueState(uint32_t dimension) const override;
    void SetValueState(uint32_t dimension, bool isValid) override;
    void UpdateHotZoneByActiveDimension(uint32_t dimension) override;
    void CommitMRUValues() override;
    bool IsDragging() const override;
    bool CanShowContextMenu() const override { return !IsDragging(); }
    void QuasiActivate() override;
    void QuasiDeactivate(bool isSilent) override;
    bool CommandCompleting() override;

    // --- Value fields, by their number or by their hot zone. Without such a field nothing happens.
    uint32_t DimensionFromHotZone(EHotZone zone) const;
    void ActivateDimension(uint32_t dimension, bool force); // forced: even if it is the active one
    void SetDimensionText(EHotZone zone, const std::wstring& text);
    void SetInitDimensionText(EHotZone zone, const std::wstring& text); // nobody is told
    // Shown instead of the value, which something else determines.
    void SetDisplayText(EHotZone zone, const std::wstring& text);
    void SetInitDisplayText(EHotZone zone, const std::wstring& text);
    void ClearDisplayText(EHotZone zone);
    std::wstring GetDisplayText(EHotZone zone) const;
    bool HasDisplayText(EHotZone zone) const;
    void SetDrivenDimensionText(uint32_t dimension, const std::wstring& text, const std::wstring& displayText);
    void SetDrivenDimensionText(EHotZone zone, const std::wstring& text, const std::wstring& displayText);
    // The state through which a field of a panel edits the value; null when none does.
    QVxWAxRVECState* GetRvecState(uint32_t dimension) const;
    void SetRvecState(std::unique_ptr<QVxWAxRVECState> state, uint32_t dimension);
    TQuRefConst<KYxReal> GetParameter(uint32_t dimension) const;
    bool GetMRUKeys(EHotZone zone, std::wstring& key1, std::wstring& key2) const;
    bool GetMRUKeys(uint32_t dimension, std::wstring& key1, std::wstring& key2) const;

    // --- Texts and numbers
    double LinearStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const;
    double AngularStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const;
    const KYxUnitContext* GetUnitContext(EHotZone zone) const;

    // --- Limits
    bool IsRangeValid(uint32_t dimension, double value, WAxTriadValueRestriction::EType type) const;
    bool IsValueValid(uint32_t dimension, const std::wstring& text, WAxTriadValueRestriction::EType type) const;
    void RestrictDragTo(EHotZone zone, WAx::ERelation relation1, const std::wstring& equation1,
                        WAx::ERelation relation2, const std::wstring& equation2, WAxTriadValueRestriction::EType type);

    // --- Drags by program
    void ApplyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3, EHotZone zone, bool notify);
    void ApplyDrag(const std::wstring& equation, EHotZone zone, bool notify);
    void ApplyDrag(double d1, double d2, double d3, EHotZone zone, bool notify);
    void ApplyDrag(double value, EHotZone zone, bool notify);
    EHotZone GetHotZone() const;
    void SetHotZone(EHotZone zone);
    void Reset(const PkGeMatrix3d& matrix, uint32_t selectable, uint32_t associated, EHotZone zone);

    bool IsQuasiActive() const;

    // Tells the views what happens to the triad, and keeps the texts in step. False: the triad is gone now.
    bool OnTriadViewChanged(WAxEventArgs& args);

    // --- For other modules
    void ActivateDimensionForceUpdateHotZone(uint32_t dimension) { ActivateDimension(dimension, true); }
    std::wstring GetEquation(EHotZone zone) const;
    void ResetDimensionTexts();
    void ResetDisplayTexts();
    void OnDimTouch(const std::wstring& text); // of a model dimension that was picked while a value is entered
    void SetDefaultPrompt(EHotZone zone, const std::wstring& prompt);
    void SetMRUKeys(EHotZone zone, const std::wstring& key1, const std::wstring& key2);
    double UnitlessStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const;
    const KYxUnitContext* SetUnitContext(EHotZone zone, const KYxUnitContext* context); // the one before; not owned
    void SetCustomUnit(const KYxUnitComplex* unit);
    bool AllValuesValid() const;
    void ClearTriadValueRestriction();
    void SilentDrag(const std::wstring& equation, EHotZone zone);
    void ResetTriad(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove);
    void DeactivateModifier();
    void SetHudFocus(bool focus);

protected:
    void OnDisabledChanged() override;

private:
    friend class WAxTriadModifierNotifier;

    // What is known of a value field.
    struct DimensionData
    {
        std::unique_ptr<QVxWAxRVECState> state;
        std::wstring displayText;
        std::wstring text = L"0.0";
        CString prompt;
        bool hasDisplayText = false;

        void SetPromptCallback() const;
    };

    void MakeDimensions(); // one for each value field that has none
    DimensionData* FindDimension(uint32_t dimension);
    EHotZone HotZoneOf(uint32_t dimension) const; // None when there is no such field

    void InitializeModifier(bool restore);
    void TakeDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text); // valid or not
    void UpdateDimensionText(EHotZone zone);
    void CacheTriadValueRestriction();
    void RestoreTriadValueRestriction();
    bool OnPreTriadViewChanged(WAxPreEventArgs& args); // false: somebody refuses

    std::wstring m_factory;
    std::shared_ptr<QVxTriadListener> m_listener;   // null without a command
    WAxTriadModifierNotifier* m_notifier = nullptr; // the view's
    std::unique_ptr<QVxWAxTriadModifierImpl> m_view;
    std::multimap<EHotZone, std::unique_ptr<WAxTriadValueRestriction>> m_cachedRestrictions; // while it is disabled
    std::optional<PkGePoint3d> m_savedPosition;                                              // the same
    std::map<EHotZone, std::pair<std::wstring, std::wstring>> m_recentValueKeys;
    std::map<EHotZone, const KYxUnitContext*> m_unitContexts;
    std::map<uint32_t, DimensionData> m_dimensions;
    uint32_t m_activeDimension = kNoDimension;
};

// A triad that moves entities of a body: along an edge, or around a rounding.
class WAxEntityTriad : public WAxTriad
{
public:
    using WAxTriad::WAxTriad;

    // The directions tell which edges run as the user sees them.
    void SetEntities(std::vector<VYxENTITY> entities, std::unordered_map<VYxEDGE, bool> edgeDirections);
    const std::vector<VYxENTITY>& GetEntities() const { return m_entities; }
    const std::unordered_map<VYxEDGE, bool>& GetEdgeBoolMap() const { return m_edgeDirections; }
    void SetCurrentEntity(const VYxENTITY& entity) { m_current = entity; }
    const VYxENTITY& GetCurrentEntity() const { return m_current; }
    const PkGeMatrix3d& GetNetXForm() const { return m_netXform; }

    // --- For other modules
    bool GetSameDirAsUI(const VYxENTITY& entity) const; // true for an edge without a direction
    void SetNetXForm(const PkGeMatrix3d& matrix) { m_netXform = matrix; }
    double GetEdgeArcRadius() const;
    void SetEdgeArcRadius(double radius);
    double GetEdgeArcStartAngle() const;
    void SetEdgeArcStartAngle(double angle);
    double GetEdgeArcEndAngle() const;
    void SetEdgeArcEndAngle(double angle);

private:
    std::vector<VYxENTITY> m_entities;
    std::unordered_map<VYxEDGE, bool> m_edgeDirections;
    VYxENTITY m_current;
    PkGeMatrix3d m_netXform;
};
