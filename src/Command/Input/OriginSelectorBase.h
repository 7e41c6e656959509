// What a command's select needs to pick an origin: a point on geometry where something is placed. The origin is
// remembered for Ctrl across the inputs of the interactor.
#pragma once

#include "Scene/Origin/OriginInferenceEngine.h"
#include "Scene/Origin/OriginSelectorBase.h"

class WAxInteractor;
class WAxSelect;

// The step of the select. Derive from it, and pass on to the select what is picked.
class WAxOriginSelectorBase : public QVxOriginSelectorBase
{
public:
    WAxOriginSelectorBase(WAxSelect* select, WAxInteractor* interactor, QVxSelectorTarget* target)
        : QVxOriginSelectorBase(target), m_select(select), m_interactor(interactor)
    {
    }
    WAxOriginSelectorBase(WAxSelect* select, WAxInteractor* interactor, SmartPtr<ZOxSelectionSet> selectionSet,
                          ZOxSelectionFilter* filter, uint32_t flags, std::shared_ptr<ZOxSelectAdjustor> adjustor,
                          QVxSelectSorter* sorter = nullptr, QVxSelectorTarget* target = nullptr)
        : QVxOriginSelectorBase(std::move(selectionSet), filter, flags, std::move(adjustor), sorter, target),
          m_select(select), m_interactor(interactor)
    {
    }

    // --- For other modules
    WAxSelect* Select() const { return m_select; }
    WAxInteractor* Interactor() const { return m_interactor; }

private:
    WAxSelect* m_select;         // not owned
    WAxInteractor* m_interactor; // not owned
};

class WAxOriginSnapHelper : public QVxOriginSnapHelper
{
};

class WAxOriginInferenceEngine : public QVxOriginInferenceEngine
{
public:
    explicit WAxOriginInferenceEngine(WAxInteractor* interactor) : m_interactor(interactor)
    {
        SetSnapHelper(std::make_unique<WAxOriginSnapHelper>());
    }

    const WAxOriginSnapHelper* SnapHelper() const override; // null when it is of another kind

protected:
    // That of the select which is active now.
    SmartPtr<ZOxSelection> GetCTRLPreSelection() const override;

private:
    WAxInteractor* m_interactor; // not owned
};

class WAxOriginAdjustor : public QVxOriginAdjustor // for other modules
{
public:
    using QVxOriginAdjustor::QVxOriginAdjustor;
};

class WAxOriginSelectorTarget : public QVxOriginSelectorTarget // for other modules
{
public:
    using QVxOriginSelectorTarget::QVxOriginSelectorTarget;
};
