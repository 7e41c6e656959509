/*
 * Lets the followers of a component read its sizes as if every real parameter had its nominal
 * value. The parameters are switched for the length of one passing change, the models are rebuilt
 * and read, and what the readers return is run after that change is over. Nothing is switched when
 * no reader tells sizes or all values are nominal already.
 */
#include "ky/Component/NominalSizes.h"

#include "WyKernel/Real.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/TxnMgr.h"

#include <set>

namespace {
// With those that an assembly shows, each after what is below it.
void CollectModels(const TQuRef<KYxComponent>& component, std::set<TQuRef<KYxComponent>>& known,
                   std::vector<TQuRef<KYxComponent>>& models)
{
    // The insertion fails for a component met before, so one with many instances is listed once.
    if (!component || !known.insert(component).second)
        return;
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            CollectModels(instance->GetComponent(), known, models);
    models.push_back(component);
}

std::vector<TQuRef<KYxReal>> FindOthersThanNominal(const std::vector<TQuRef<KYxComponent>>& models)
{
    std::vector<TQuRef<KYxReal>> others;
    for (const TQuRef<KYxComponent>& model : models)
        for (const auto& [id, variable] : model->GetFragment()->GetVariables())
            if (const auto real = TQuRefCast<KYxReal>(variable); real && real->GetValue() != real->GetNominalValue())
                others.push_back(real);
    return others;
}
} // namespace

void kyx::TellNominalSizes(const KYxComponent& component)
{
    std::vector<KYxSizeReader*> readers;
    // This first call only asks whether the reader tells sizes at all. What it returns is dropped,
    // and it is called again with the nominal model.
    for (const TQuRef<KYxFollower>& each : component.GetFollowers())
        if (auto* const reader = dynamic_cast<KYxSizeReader*>(each.get()); reader && reader->ReadNominalSizes())
            readers.push_back(reader);
    if (readers.empty())
        return;
    std::set<TQuRef<KYxComponent>> known;
    std::vector<TQuRef<KYxComponent>> models;
    CollectModels(TQuRef<KYxComponent>(const_cast<KYxComponent*>(&component)), known, models);
    const std::vector<TQuRef<KYxReal>> others = FindOthersThanNominal(models);
    if (others.empty())
        return;
    std::vector<std::function<void()>> notes;
    const JAxResult error = TQuTxnMgr::WithChangeForNow(
        [&] {
            for (const TQuRef<KYxReal>& each : others) {
                KYxRealToleranceInfo tolerance = each->GetTolerance();
                tolerance.setting = KYxRealToleranceInfo::Nominal;
                each->SetTolerance(tolerance);
            }
        },
        [&] {
            // The order of CollectModels matters: parts are rebuilt before the assemblies that
            // show them.
            for (const TQuRef<KYxComponent>& each : models)
                if (const JAxResult error = each->Update(); error.IsError())
                    return error;
            for (KYxSizeReader* const each : readers)
                notes.push_back(each->ReadNominalSizes());
            return JAxResult();
        });
    // When an update fails, no reader has been asked yet, so there are no notes to run below.
    if (error.IsError())
        for (KYxSizeReader* const each : readers)
            each->LoseNominalSizes();
    for (const std::function<void()>& note : notes)
        note();
}
