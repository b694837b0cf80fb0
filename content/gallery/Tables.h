#pragma once
// Things side by side on tables, all as large as their neighbours. The camera looks at each table for a second.
#include "content/modelling/Model.h"
#include "engine/core/Ref.h"
#include "engine/render/Material.h"

namespace content {

class Tables {
public:
    Tables();

    void Begin();  ///< The next table.
    void Put(const modelling::Model& model, std::shared_ptr<engine::Material> material);

private:
    engine::Ref<class TableTour> _tour;
    int _table = -1, _count = 0;
};

}  // namespace content
