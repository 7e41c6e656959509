// Filter items that admit work planes, axes and points.
#pragma once

#include "VOData/FilterItem.h"

// The base of the three.
class QVxWorkFeatureFilter : public VOxTypeFilterItem
{
public:
    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
    bool GetString(int index, CString& text) override;
    bool GetString(CString& text) override;
    size_t GetCount() override { return 1; }

protected:
    QVxWorkFeatureFilter(const std::type_info& type, int32_t selectionType, uint32_t subtypes)
        : VOxTypeFilterItem(type, subtypes, true), m_selectionType(selectionType)
    {
    }

private:
    int32_t m_selectionType;
};

class QVxWorkplaneFilter : public QVxWorkFeatureFilter
{
public:
    enum ESubType : uint32_t
    {
    };

    explicit QVxWorkplaneFilter(uint32_t subtypes = 0);
};

class QVxWorkaxisFilter : public QVxWorkFeatureFilter
{
public:
    enum ESubType : uint32_t
    {
    };

    explicit QVxWorkaxisFilter(uint32_t subtypes = 0);
};

class QVxWorkpointFilter : public QVxWorkFeatureFilter
{
public:
    enum ESubType : uint32_t
    {
        OfSketches = 1, // only of 3D sketches that show their points
        OfNoSketch = 2,
    };

    explicit QVxWorkpointFilter(uint32_t subtypes = 0);

    using QVxWorkFeatureFilter::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
    bool GetString(int index, CString& text) override;
    bool GetString(CString& text) override;
};
