// The input that lets the user pick objects. The step that does it comes from who makes such inputs; it asks here what
// may be picked and tells what was.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Windows/SmartPtr.h"
#include "ZOUI/Interaction/Input.h"

#include <optional>

class WAxInputTypeFactory;
class WAxSelect;
class ZOxSelectionSetMgr;
class ZOxSelectorState;

// What the selections look like in the scene, and where changes come from that the user makes there.
class WAxSelectView : public WAxInputView
{
public:
    enum ESelectColor : int // tells the selections of several inputs apart
    {
        NoColor = -1, // that of every selection
        FirstColor = 0,
        SecondColor = 1,
        ThirdColor = 2,
    };

    explicit WAxSelectView(WAxSelect& select) : m_select(select) {}

    EType GetType() const override { return NoView; }
    void OnUpdate(WAxInput&, WAxInputView*, WAxEventArgs&) override {}

    ESelectColor Color() const { return m_color; }
    void SetColor(ESelectColor color);
    int BasePriority() const { return m_basePriority; }
    void SetBasePriority(int priority) { m_basePriority = priority; } // the highest is drawn over the others

private:
    WAxSelect& m_select;
    ESelectColor m_color = NoColor;
    int m_basePriority = 0;
};

class WAxSelect : public WAxInput
{
public:
    WAxSelect(WAxInteractor* interactor, std::wstring name, std::wstring prompt, WAxToken token, std::wstring factory,
              std::wstring description);
    ~WAxSelect() override;

    static WAxInputTypeFactory* SelectTypeFactory();
    // Null when no factory has the key.
    static WAxSelect* MakeFromSelectFactory(const std::wstring& key, WAxInteractor* interactor,
                                            const std::wstring& name);

    std::wstring Type() const override;
    std::wstring Factory() const override { return m_factory; }
    WAxToken Value() const override; // how many are selected
    bool Satisfied() const override { return SelectedCount() > 0; }

    virtual void Prompt(const std::wstring& text) { m_prompt = text; }
    const std::wstring& Prompt() const { return m_prompt; }
    const std::wstring& Description() const { return m_description; }

    // --- What can be picked
    virtual ZOxSelectionFilter* SelectionFilter() { return &m_filter; }
    ZOxSelectionFilter& DoubleClickFilter() { return m_doubleClickFilter; } // empty: double clicks mean nothing
    virtual void AllowMultiple(bool allow) { m_allowsMultiple = allow; }
    virtual bool AllowMultiple() const { return m_allowsMultiple; }
    // Those of the step.
    virtual bool TestOption(uint32_t options) const { return (m_options & options) == options; }
    virtual void SetOption(uint32_t options) { m_options |= options; }
    virtual void ClearOption(uint32_t options) { m_options &= ~options; }

    // --- The step
    virtual void SelectorState(ZOxSelectorState* /*state*/, bool /*handOverSet*/) {}
    virtual ZOxSelectorState* SelectorState() const { return nullptr; }
    virtual void ApplyBrowserSelectionFixes() {}
    virtual bool TakesBrowserSelections() const { return m_allowsMultiple; } // what is clicked in the model browser
    virtual bool IsDoingSelect() const { return false; }                     // a pick is going on

    // --- The selections. The view is where the change comes from; null: the program.
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    size_t SelectedCount() const { return m_selections->GetCount(); }
    void Clear(bool notify, WAxInputView* view);
    void SelectionSet(const SmartPtr<ZOxSelectionSet>& selections, bool notify, WAxInputView* view);
    void Add(const SmartPtr<ZOxSelection>& selection, WAxInputView* view);
    void Remove(const SmartPtr<ZOxSelection>& selection, WAxInputView* view);
    void Union(const SmartPtr<ZOxSelectionSet>& selections, WAxInputView* view);
    // The set has changed: tells the views what came and went since the last time.
    void Notify(WAxInputView* view);

    WAxSelectView* GetInputView() const { return m_view.get(); }

    // --- From the step
    // Whether the candidate may be highlighted, and picked by a click.
    bool PassSelect(WAxInputView* view, const SmartPtr<ZOxSelection>& candidate,
                    const SmartPtr<ZOxSelectionSet>& highlight);
    void PassAccept(WAxInputView* view, const SmartPtr<ZOxSelectionSet>& pick, int status);
    void PassNoSelect(WAxInputView* view);
    void PassDoubleClick(WAxInputView* view, const SmartPtr<ZOxSelectionSet>& pick);
    virtual std::optional<bool> DoAreaSelect(WAxInputView* /*view*/) { return {}; } // nothing: as the step likes
    bool PassAddAreaSelectFilters(WAxInputView* view, ZOxSelectionFilter& filter);  // true: it needs no others

    void OnInteractorActivate() override; // the selections are highlighted while the interactor runs
    void OnInteractorTerminate() override;

    // --- For other modules
    void SetSelections(const SmartPtr<ZOxSelectionSet>& selections, WAxInputView* view);
    void Subtract(const SmartPtr<ZOxSelectionSet>& selections, WAxInputView* view);

protected:
    void SetSelectionSet(SmartPtr<ZOxSelectionSet> selections); // another set, with its own selections
    void SetPromptText(std::wstring text) { m_prompt = std::move(text); }
    void SetDescriptionText(std::wstring text) { m_description = std::move(text); }
    uint32_t GetOptions() const { return m_options; }
    void SetOptions(uint32_t options) { m_options = options; }

    // While one exists, nobody is told of changes.
    class QuietChange
    {
    public:
        explicit QuietChange(WAxSelect& select) : m_select(select) { ++m_select.m_quietChanges; }
        QuietChange(const QuietChange&) = delete;
        QuietChange& operator=(const QuietChange&) = delete;
        ~QuietChange()
        {
            m_select.m_known = m_select.m_selections->GetSelections();
            --m_select.m_quietChanges;
        }

    private:
        WAxSelect& m_select;
    };

private:
    template <class Change> void ChangeSet(bool notify, WAxInputView* view, Change change);
    ZOxSelectionSetMgr* GetSelectionSetMgr() const;

    std::wstring m_prompt, m_description, m_factory;
    ZOxSelectionFilter m_filter, m_doubleClickFilter;
    SmartPtr<ZOxSelectionSet> m_selections;
    ZOxSelectionSet::List m_known; // what the views were told
    std::unique_ptr<WAxSelectView> m_view;
    uint32_t m_options = 0;
    int m_quietChanges = 0;
    bool m_allowsMultiple = false;
    bool m_isHighlighted = false;
};

// The keys of the select factories.
struct WAxSelectFactories
{
    static constexpr wchar_t c_strDefault[] = L"Default";
    static constexpr wchar_t c_strBody[] = L"Body";
    static constexpr wchar_t c_strBodies[] = L"Bodies";
    static constexpr wchar_t c_strSolidorSurfBody[] = L"SolidOrSurfaceBody";
    static constexpr wchar_t c_strEdge[] = L"Edge";
    static constexpr wchar_t c_strEdges[] = L"Edges";
    static constexpr wchar_t c_strEdgeLinear[] = L"LinearEdge";
    static constexpr wchar_t c_strEdgesLinear[] = L"LinearEdges";
    static constexpr wchar_t c_strFace[] = L"Face";
    static constexpr wchar_t c_strFaces[] = L"Faces";
    static constexpr wchar_t c_strFacePlanar[] = L"PlanarFace";
    static constexpr wchar_t c_strFacesPlanar[] = L"PlanarFaces";
    static constexpr wchar_t c_strPlanar[] = L"Planar";
    static constexpr wchar_t c_strPlanars[] = L"Planars";
    static constexpr wchar_t c_strTSplineEntity[] = L"TSplineEntity";
    static constexpr wchar_t c_strRay[] = L"Ray";
    static constexpr wchar_t c_strRays[] = L"Rays";
    static constexpr wchar_t c_strCenterline[] = L"Centerline";
    static constexpr wchar_t c_strTerminatorTo[] = L"TerminatorTo";
    static constexpr wchar_t c_strExtrudeTerminatorTo[] = L"ExtrudeTerminatorTo";
    static constexpr wchar_t c_strTerminatorFrom[] = L"TerminatorFrom";
    static constexpr wchar_t c_strVertices[] = L"Vertices";
    static constexpr wchar_t c_strVertex[] = L"Vertex";
    static constexpr wchar_t c_strHoleCenterPoints[] = L"HoleCenterPoints";
    static constexpr wchar_t c_strPoints[] = L"Points";
    static constexpr wchar_t c_strPoint[] = L"Point";
    static constexpr wchar_t c_strHoleTerminatorTo[] = L"HoleTerminatorTo";
    static constexpr wchar_t c_strHoleDimension[] = L"HoleDimension";
    static constexpr wchar_t c_strVector[] = L"Vector";
    static constexpr wchar_t c_strFeatureForPattern[] = L"FeatureForPattern";
    static constexpr wchar_t c_strWorkFeaturesForPattern[] = L"WorkFeaturesForPattern";
    static constexpr wchar_t c_strDatums[] = L"Datums";
};

// --- Its events ------------------------------------------------------------------------------------------------------

class WAxSelectChangedEventArgs : public WAxEventArgs
{
public:
    WAxSelectChangedEventArgs(WAxSelect* subject, ZOxSelectionSet::List added, ZOxSelectionSet::List removed)
        : WAxEventArgs(Changed, subject), m_added(std::move(added)), m_removed(std::move(removed))
    {
    }

    const ZOxSelectionSet::List& Added() const { return m_added; }
    const ZOxSelectionSet::List& Removed() const { return m_removed; }

    SmartPtr<ZOxSelection> NewSelection() const { return m_added.empty() ? nullptr : m_added.front(); }

    // --- For other modules
    bool IsSingleNewSelection() const { return m_added.size() == 1 && m_removed.empty(); }

private:
    ZOxSelectionSet::List m_added, m_removed;
};

// A candidate, a pick, or a double click.
class WAxSelectPickEventArgs : public WAxPreEventArgs
{
public:
    WAxSelectPickEventArgs(EEvent event, WAxSelect* subject, SmartPtr<ZOxSelection> candidate,
                           SmartPtr<ZOxSelectionSet> selections)
        : WAxPreEventArgs(event, subject), m_candidate(std::move(candidate)), m_selections(std::move(selections))
    {
    }

    const SmartPtr<ZOxSelection>& Candidate() const { return m_candidate; }

    // --- For other modules
    const SmartPtr<ZOxSelectionSet>& Selections() const { return m_selections; } // to highlight, or that were picked

private:
    SmartPtr<ZOxSelection> m_candidate;
    SmartPtr<ZOxSelectionSet> m_selections;
};

class WAxSelectAddAreaSelectFilterEventArgs : public WAxEventArgs
{
public:
    WAxSelectAddAreaSelectFilterEventArgs(WAxSelect* subject, ZOxSelectionFilter& filter)
        : WAxEventArgs(AddAreaSelectFilters, subject, false), m_filter(filter)
    {
    }

    void Add(const SmartPtr<ZOxFilterItem>& item)
    {
        m_filter.Add(item);
        m_hasAdded = true;
    }
    bool HasAdded() const { return m_hasAdded; }

private:
    ZOxSelectionFilter& m_filter;
    bool m_hasAdded = false;
};
