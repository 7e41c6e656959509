// Show the welds of an assembly.
#pragma once

#include "Fusari/WeldFeature.h"
#include "VOData/BodyDisplayList.h"

class QVxWeldbeadNode : public VOxBodyDLNode
{
    TQU_META(QVxWeldbeadNode)

public:
    explicit QVxWeldbeadNode(const TQuRef<KYxWeldFeature>& weld) : m_weld(weld) {}

    const TQuRef<KYxWeldFeature>& GetWeld() const { return m_weld; }
    void Update();
    bool IsOfModel() const override { return true; }

private:
    TQuRef<KYxWeldFeature> m_weld;
    std::vector<VYxBODY> m_shown; // the display list has their points
};

// A thick line along the edges.
class QVxCosmeticWeldNode : public VOxDisplayListNode
{
    TQU_META(QVxCosmeticWeldNode)

public:
    explicit QVxCosmeticWeldNode(const TQuRef<KYxWeldFeature>& weld) : m_weld(weld) {}

    const TQuRef<KYxWeldFeature>& GetWeld() const { return m_weld; }
    void Update();
    bool IsOfModel() const override { return true; }

private:
    TQuRef<KYxWeldFeature> m_weld;
};
