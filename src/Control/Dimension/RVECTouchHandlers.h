// The kinds of dimensions that the user can touch to name their parameters.
#pragma once

#include "Control/Dimension/RVECTouchHandler.h"
#include "KU/Selection.h"

#include <functional>

class ZOxSceneDoc;

class QVxDimensionTouchHandler : public QVxRVECTouchHandler
{
public:
    std::wstring GetParameterName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>& parameter) final;
    UINT GetCursorId(const SmartPtr<ZOxSelection>& pick) override;
    uint32_t GetPromptMessage(const SmartPtr<ZOxSelection>& pick) override;

protected:
    virtual bool Knows(const ZOxSelection& pick) const = 0;
    virtual TQuRef<KYxReal> FindParameter(const ZOxSelection& pick) const = 0; // of a pick that it knows, or empty
};

// Of a plane sketch.
class QVxWUxConstraintTouchHandler : public QVxDimensionTouchHandler
{
public:
    void AddFilters(ZOxSelectionFilter& filter) override;

protected:
    bool Knows(const ZOxSelection& pick) const override;
    TQuRef<KYxReal> FindParameter(const ZOxSelection& pick) const override;
};

// Of a feature, while they are shown.
class QVxFeatureDimensionTouchHandler : public QVxDimensionTouchHandler
{
public:
    void AddFilters(ZOxSelectionFilter& filter) override;

protected:
    bool Knows(const ZOxSelection& pick) const override;
    TQuRef<KYxReal> FindParameter(const ZOxSelection& pick) const override;
};

// Of something that is being placed.
class QVxPreviewDimensionTouchHandler : public QVxDimensionTouchHandler
{
public:
    void AddFilters(ZOxSelectionFilter& filter) override;
    UINT GetCursorId(const SmartPtr<ZOxSelection>& pick) override;
    uint32_t GetPromptMessage(const SmartPtr<ZOxSelection>& pick) override;

protected:
    bool Knows(const ZOxSelection& pick) const override;
    TQuRef<KYxReal> FindParameter(const ZOxSelection& pick) const override;
};

// All of them at once, for steps that have no controller.
class QVxRVECTouchProcessor
{
public:
    static void TouchHandlerFilter(ZOxSelectionFilter& filter, bool withPreview);
    // Empty when the pick is no such dimension.
    static std::wstring TouchHandlerName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>& parameter);
};

// Refuses the dimensions of other documents, such as components and templates: the expression can't name their
// parameters. Of a component that is edited in place it takes those there. The document is asked for with each pick,
// since the value may change while the filter is there.
class QVxParametersFilter : public ZOxEntityFilterItem
{
public:
    using GetDocument = std::function<const ZOxSceneDoc*()>;

    explicit QVxParametersFilter(GetDocument get) : ZOxEntityFilterItem(nullptr, true), m_getDocument(std::move(get)) {}

    bool Qualify(const SmartPtr<ZOxSelection>& pick) override;

private:
    GetDocument m_getDocument;
};
