#pragma once

namespace brakken {

void RegisterCampaign();

}  // namespace brakken
