// The adjustor of this library's picking steps: engines infer other selections from the candidates of a pick.
#pragma once

#include "JAx/Result.h"
#include "KU/SelectAdjustor.h"
#include "KU/SelectionSet.h"

#include <memory>
#include <vector>

class QVxSelectionInferEngine
{
public:
    virtual ~QVxSelectionInferEngine() = default;

    virtual JAxResult InferSelections(SmartPtr<ZOxSelectionSet> candidates) = 0; // adds, replaces and removes
};

class QVxSelectAdjustor : public ZOxSelectAdjustor
{
public:
    void AddInferenceEngine(std::unique_ptr<QVxSelectionInferEngine> engine)
    {
        if (engine)
            m_engines.push_back(std::move(engine));
    }

    // Each engine sees what the ones before it have changed.
    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override
    {
        for (const auto& engine : m_engines)
            engine->InferSelections(candidates);
    }

private:
    std::vector<std::unique_ptr<QVxSelectionInferEngine>> m_engines;
};
