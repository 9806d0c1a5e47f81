#include "model/industries.h"

#include <stdexcept>

namespace {

// clang-format off
const std::vector<Industry> list = {
    {"00000101", "101", "Cement", "Cement - Major & Mini", "Construction Materials", "Cement", "Cement", .07, .21, .20, .27, .08, .10, .28, .07, 1.05, 45, 25, 50, 24, 1.05, .018, .02,
     {{"25232910", "Ordinary Portland Cement", "MT", 5100}, {"25232930", "Portland Pozzolana Cement", "MT", 4900}, {"25231000", "Clinker", "MT", 3300}}, {{"25210010", "Limestone", "MT", 310}, {"25201010", "Gypsum", "MT", 2100}, {"26219000", "Fly Ash", "MT", 850}}},
    {"00000102", "102", "Ceramics", "Ceramics - Tiles / Sanitaryware", "Construction Materials", "Building Products", "Ceramics", .09, .14, .36, .20, .13, .07, .17, .07, 1.6, 75, 60, 55, 30, .95, .021, .10,
     {{"69072100", "Vitrified Tiles", "SQM", 420}, {"69101000", "Sanitaryware", "NOS", 1450}}, {{"25070010", "China Clay", "MT", 6200}, {"25291010", "Feldspar", "MT", 3800}}},
    {"00000103", "103", "Glass", "Glass & Glass Products", "Construction Materials", "Building Products", "Glass", .08, .19, .31, .29, .11, .08, .14, .07, .9, 70, 50, 60, 22, .9, .02, .12,
     {{"70051090", "Float Glass", "SQM", 460}, {"70109000", "Glass Containers", "MT", 31000}}, {{"28362010", "Soda Ash", "MT", 29000}, {"25051019", "Silica Sand", "MT", 1400}}},
    {"00000111", "111", "Steel", "Steel - Large", "Metals & Mining", "Steel", "Steel", .08, .16, .62, .11, .06, .11, .05, .05, 1.1, 70, 25, 60, 11, 1.3, .022, .12,
     {{"72083940", "Hot Rolled Coils", "MT", 49500}, {"72142090", "Bars & Rods", "MT", 46800}, {"72071190", "Billets", "MT", 40200}}, {{"26011130", "Iron Ore", "MT", 4600}, {"27011910", "Coking Coal", "MT", 17800}}},
    {"00000112", "112", "Castings", "Castings & Forgings", "Metals & Mining", "Castings & Forgings", "Castings", .10, .14, .55, .11, .12, .12, .05, .05, 1.5, 60, 80, 70, 23, 1.1, .023, .28,
     {{"73259910", "Steel Castings", "MT", 138000}, {"73261910", "Forgings", "MT", 151000}}, {{"72041000", "Steel Scrap", "MT", 33000}, {"72071920", "Alloy Steel Billets", "MT", 61000}}},
    {"00000113", "113", "Aluminium", "Aluminium & Aluminium Products", "Metals & Mining", "Non-Ferrous Metals", "Metals", .09, .17, .55, .21, .07, .07, .05, .05, 1.0, 75, 35, 55, 13, 1.35, .023, .30,
     {{"76011010", "Aluminium Ingots", "MT", 204000}, {"76061190", "Rolled Products", "MT", 248000}}, {{"26060090", "Bauxite", "MT", 1900}, {"28182010", "Alumina", "MT", 33500}}},
    {"00000121", "121", "Chemicals", "Chemicals - Organic & Inorganic", "Chemicals", "Chemical Products", "Chemicals", .11, .18, .60, .10, .08, .09, .07, .06, 1.4, 65, 75, 70, 27, 1.05, .022, .32,
     {{"29153100", "Ethyl Acetate", "MT", 82000}, {"28070010", "Sulphuric Acid", "MT", 7600}, {"28151110", "Caustic Soda", "MT", 38500}}, {{"22072000", "Industrial Alcohol", "KL", 61000}, {"25030010", "Sulphur", "MT", 12500}}},
    {"00000122", "122", "Dyes", "Dyes & Pigments", "Chemicals", "Chemical Products", "Colours", .09, .15, .63, .08, .08, .09, .07, .05, 1.8, 80, 85, 75, 24, 1.0, .023, .45,
     {{"32041690", "Reactive Dyes", "MT", 315000}, {"32041790", "Pigments", "MT", 402000}}, {{"29214290", "4-Chloroaniline", "MT", 186000}, {"28070010", "Sulphuric Acid", "MT", 7900}}, Industry::Kind::General, "Speciality Chemicals", "Colours & Coatings"},
    {"00000123", "123", "Fertilisers", "Fertilisers", "Chemicals", "Fertilisers", "Fertilisers", .06, .10, .68, .13, .04, .05, .07, .03, 1.7, 60, 85, 60, 14, .9, .021, .01,
     {{"31021000", "Urea", "MT", 22500}, {"31053000", "Di-Ammonium Phosphate", "MT", 47500}}, {{"27111100", "Natural Gas", "MT", 43500}, {"28092010", "Phosphoric Acid", "MT", 84000}}},
    {"00000124", "124", "Pesticides", "Pesticides / Agro Chemicals", "Chemicals", "Chemical Products", "Crop Care", .10, .16, .60, .03, .10, .08, .13, .06, 2.1, 110, 95, 95, 25, .85, .021, .30,
     {{"38089199", "Insecticides", "MT", 415000}, {"38089290", "Fungicides", "MT", 388000}}, {{"29339990", "Technical Grade Intermediates", "MT", 265000}, {"27073000", "Solvents", "MT", 81000}}, Industry::Kind::General, "Speciality Chemicals"},
    {"00000125", "125", "Paints", "Paints / Varnishes", "Chemicals", "Chemical Products", "Paints", .12, .18, .62, .01, .08, .04, .19, .06, 2.9, 60, 45, 65, 48, .8, .016, .01,
     {{"32091010", "Emulsion Paints", "KL", 168000}, {"32081090", "Enamels", "KL", 151000}}, {{"32061110", "Titanium Dioxide", "MT", 238000}, {"39061090", "Acrylic Emulsions", "MT", 104000}}, Industry::Kind::General, "Speciality Chemicals", "Colours & Coatings"},
    {"00000126", "126", "Plastics", "Plastics - Pipes & Sheets", "Chemicals", "Plastics", "Polymers", .11, .13, .74, .04, .06, .05, .07, .04, 2.4, 60, 50, 50, 29, .95, .021, .08,
     {{"39172390", "PVC Pipes", "MT", 112000}, {"39201099", "Plastic Sheets", "MT", 158000}}, {{"39041020", "PVC Resin", "MT", 82000}, {"39012000", "HDPE Granules", "MT", 96000}}},
    {"00000131", "131", "Tyres", "Tyres & Tubes", "Automobile", "Auto Ancillaries", "Tyres", .08, .13, .68, .04, .08, .08, .08, .04, 1.6, 55, 40, 55, 17, 1.1, .02, .18,
     {{"40112010", "Truck & Bus Tyres", "NOS", 15800}, {"40111010", "Car Tyres", "NOS", 3450}}, {{"40012200", "Natural Rubber", "MT", 171000}, {"28030010", "Carbon Black", "MT", 98000}}},
    {"00000132", "132", "Auto Ancillaries", "Auto Ancillaries", "Automobile", "Auto Ancillaries", "Autotech", .11, .13, .64, .03, .13, .08, .06, .06, 1.9, 45, 60, 70, 28, 1.1, .021, .21,
     {{"87083000", "Brake Assemblies", "NOS", 2150}, {"87084000", "Gears", "NOS", 940}, {"85122010", "Lighting Equipment", "NOS", 610}}, {{"72269190", "Steel Strips", "MT", 68000}, {"76012010", "Aluminium Alloy", "MT", 196000}}},
    {"00000133", "133", "Two Wheelers", "Automobiles - 2 & 3 Wheelers", "Automobile", "Automobiles", "Motors", .09, .14, .76, .01, .07, .03, .09, .04, 3.2, 20, 20, 55, 23, .95, .018, .16,
     {{"87112029", "Motorcycles", "NOS", 68500}, {"87112011", "Scooters", "NOS", 71200}}, {{"87141090", "Components", "NOS", 1250}, {"72091790", "Steel Sheets", "MT", 66000}}},
    {"00000141", "141", "Electrical Equipment", "Electrical Equipment - Transformers & Switchgear", "Capital Goods", "Electrical Equipment", "Electricals", .13, .14, .72, .01, .09, .05, .08, .05, 3.4, 60, 110, 100, 36, 1.1, .021, .17,
     {{"85042290", "Power Transformers", "MVA", 610000}, {"85353090", "Switchgear", "NOS", 142000}, {"85015290", "Electric Motors", "NOS", 21500}}, {{"72251100", "CRGO Steel", "MT", 214000}, {"74081190", "Copper Wire", "MT", 742000}, {"27101985", "Transformer Oil", "KL", 84000}}},
    {"00000142", "142", "Engineering", "Engineering - Turnkey & Equipment", "Capital Goods", "Engineering", "Engineering", .10, .12, .66, .01, .12, .08, .07, .06, 3.0, 65, 120, 110, 28, 1.15, .022, .20,
     {{"84748010", "Crushing Equipment", "NOS", 4100000}, {"84196000", "Process Plant", "NOS", 8800000}}, {{"72085190", "Steel Plates", "MT", 61000}, {"84835090", "Bought Out Components", "NOS", 18500}}},
    {"00000143", "143", "Cables", "Cables - Power & Telephone", "Capital Goods", "Cables", "Cables", .14, .11, .80, .01, .05, .03, .07, .04, 4.2, 55, 65, 60, 33, 1.15, .023, .10,
     {{"85446090", "Power Cables", "KM", 415000}, {"85447090", "Optical Fibre Cables", "KM", 33000}}, {{"74081110", "Copper Rods", "MT", 731000}, {"76051100", "Aluminium Rods", "MT", 222000}}},
    {"00000144", "144", "Pumps", "Pumps & Compressors", "Capital Goods", "Engineering", "Pumps", .11, .14, .64, .01, .13, .05, .11, .06, 3.3, 60, 75, 70, 34, .9, .02, .18,
     {{"84137010", "Centrifugal Pumps", "NOS", 14800}, {"84148011", "Compressors", "NOS", 238000}}, {{"73251000", "Iron Castings", "MT", 92000}, {"85015190", "Motors", "NOS", 6900}}},
    {"00000145", "145", "Bearings", "Bearings", "Capital Goods", "Engineering", "Bearings", .10, .17, .61, .03, .12, .09, .09, .06, 2.2, 85, 65, 60, 37, .85, .018, .13,
     {{"84821011", "Ball Bearings", "NOS", 178}, {"84822011", "Roller Bearings", "NOS", 760}}, {{"72285020", "Bearing Steel", "MT", 98000}}},
    {"00000151", "151", "Sugar", "Sugar", "Agriculture & Food", "Sugar", "Sugar", .05, .10, .80, .02, .07, .05, .03, .03, 1.5, 150, 20, 60, 11, 1.0, .023, .04,
     {{"17011490", "Sugar", "MT", 36200}, {"22072000", "Industrial Alcohol", "KL", 60500}}, {{"12129310", "Sugar Cane", "MT", 3450}}},
    {"00000152", "152", "Tea & Coffee", "Plantations - Tea & Coffee", "Agriculture & Food", "Plantations", "Estates", .05, .09, .31, .08, .43, .04, .09, .05, 1.7, 60, 35, 50, 19, .75, .021, .14,
     {{"09024040", "Tea", "KGS", 215}, {"09011149", "Coffee", "KGS", 390}}, {{"09024090", "Green Leaf", "KGS", 27}}},
    {"00000153", "153", "Food Processing", "Food - Processing & Packaged", "Agriculture & Food", "Food Processing", "Foods", .13, .13, .68, .02, .07, .04, .15, .04, 2.6, 45, 25, 45, 42, .65, .017, .08,
     {{"19053100", "Biscuits", "MT", 118000}, {"21069099", "Snacks", "MT", 231000}, {"04051000", "Dairy Products", "MT", 402000}}, {{"11010000", "Wheat Flour", "MT", 29500}, {"15119020", "Vegetable Oils", "MT", 108000}, {"17019990", "Sugar", "MT", 38500}}},
    {"00000154", "154", "Edible Oils", "Solvent Extraction & Edible Oils", "Agriculture & Food", "Edible Oils", "Agro", .08, .05, .89, .02, .02, .02, .03, .02, 5.5, 40, 20, 35, 17, .9, .022, .09,
     {{"15079010", "Refined Soyabean Oil", "MT", 112000}, {"23040010", "Soya Meal", "MT", 44500}}, {{"12019000", "Soyabean", "MT", 45500}, {"15071000", "Crude Soyabean Oil", "MT", 98500}}},
    {"00000161", "161", "Cotton Textiles", "Textiles - Cotton / Blended", "Textiles", "Textiles", "Textiles", .06, .11, .64, .09, .11, .07, .05, .04, 1.3, 95, 45, 40, 14, 1.0, .023, .26,
     {{"52052310", "Cotton Yarn", "MT", 262000}, {"52081190", "Cotton Fabrics", "MTR", 118}}, {{"52010015", "Raw Cotton", "MT", 152000}}},
    {"00000162", "162", "Garments", "Textiles - Readymade Apparels", "Textiles", "Apparels", "Apparels", .11, .12, .56, .02, .17, .11, .10, .04, 2.9, 95, 55, 55, 29, .95, .022, .42,
     {{"62052000", "Shirts", "NOS", 640}, {"62034200", "Trousers", "NOS", 890}}, {{"52083230", "Fabrics", "MTR", 138}}},
    {"00000171", "171", "Pharmaceuticals", "Pharmaceuticals - Bulk Drugs & Formulations", "Healthcare", "Pharmaceuticals", "Pharma", .12, .21, .43, .03, .20, .07, .20, .07, 1.7, 85, 85, 75, 32, .7, .019, .44,
     {{"30049099", "Tablets & Capsules", "MIL", 1450000}, {"30042019", "Antibiotics", "MIL", 2150000}, {"29420090", "Bulk Drugs", "MT", 2950000}}, {{"29411050", "6-APA", "MT", 1480000}, {"29362290", "Vitamins", "MT", 1020000}, {"39233090", "Packing Materials", "NOS", 2.4}}},
    {"00000172", "172", "Hospitals", "Hospitals & Healthcare Services", "Healthcare", "Healthcare Services", "Hospitals", .15, .19, .31, .03, .24, .20, .08, .14, 1.3, 12, 40, 55, 46, .65, .019, 0,
     {{"99931100", "Hospital Services", "Rs.", 0}}, {{"30049099", "Medicines & Consumables", "Rs.", 0}}},
    {"00000181", "181", "Software", "Computers - Software", "Technology", "Software", "Infotech", .14, .22, .02, .01, .74, .05, .08, .10, 4.0, 1, 75, 30, 27, .9, .019, .86,
     {{"99831400", "Software Services", "Rs.", 0}}, {}},
    {"00000182", "182", "Telecom Equipment", "Telecommunications - Equipment", "Technology", "Telecom", "Telecom", .10, .13, .66, .01, .14, .06, .07, .06, 2.8, 75, 120, 95, 31, 1.2, .025, .22,
     {{"85176290", "Transmission Equipment", "NOS", 165000}}, {{"85423900", "Integrated Circuits", "NOS", 145}, {"85340000", "Circuit Boards", "NOS", 410}}},
    {"00000191", "191", "Power", "Power - Generation & Distribution", "Energy", "Power", "Power", .08, .34, .10, .66, .08, .05, .02, .09, .45, 25, 75, 45, 16, .95, .018, 0,
     {{"27160000", "Electricity", "MU", 4350000}}, {{"27011920", "Steam Coal", "MT", 3350}}},
    {"00000192", "192", "Refineries", "Refineries & Petrochemicals", "Energy", "Oil & Gas", "Petro", .08, .10, .89, .03, .02, .03, .02, .01, 2.2, 38, 12, 35, 13, 1.1, .018, .24,
     {{"27101944", "High Speed Diesel", "KL", 61500}, {"27101242", "Motor Spirit", "KL", 64800}}, {{"27090010", "Crude Oil", "MT", 43800}}},
    {"00000201", "201", "Construction", "Construction & Contracting", "Infrastructure", "Construction", "Infra", .11, .12, .36, .03, .11, .40, .03, .07, 3.1, 70, 115, 115, 18, 1.35, .025, .02,
     {{"99542100", "Civil Contracts", "Rs.", 0}}, {{"25232910", "Cement", "MT", 5500}, {"72142090", "Steel", "MT", 51500}}},
    {"00000202", "202", "Shipping", "Shipping", "Infrastructure", "Transport", "Shipping", .04, .27, .02, .32, .16, .36, .03, .11, .5, 12, 45, 50, 11, 1.1, .023, .61,
     {{"99652100", "Freight & Charter Hire", "Rs.", 0}}, {{"27101951", "Bunker Fuel", "MT", 43500}}},
    {"00000203", "203", "Logistics", "Transport & Logistics", "Infrastructure", "Transport", "Logistics", .13, .12, .02, .22, .16, .46, .05, .09, 3.6, 3, 65, 35, 30, .95, .021, .03,
     {{"99651100", "Transport Services", "Rs.", 0}}, {}},
    {"00000211", "211", "Hotels", "Hotels", "Services", "Hotels & Restaurants", "Hotels", .10, .25, .14, .10, .31, .18, .13, .14, .6, 12, 22, 55, 38, 1.1, .022, .24,
     {{"99631100", "Rooms, Food & Beverages", "Rs.", 0}}, {{"99633100", "Provisions & Beverages", "Rs.", 0}}},
    {"00000212", "212", "Media", "Entertainment & Media", "Services", "Media", "Media", .09, .20, .11, .02, .25, .33, .17, .12, 1.6, 20, 80, 65, 24, 1.15, .024, .06,
     {{"99836300", "Advertising Revenue", "Rs.", 0}}, {{"48010090", "Newsprint", "MT", 52500}}},
    {"00000213", "213", "Retail", "Retail - Departmental Stores", "Services", "Retail", "Stores", .16, .10, .79, .02, .08, .03, .05, .03, 3.4, 75, 4, 40, 52, .9, .021, 0,
     {{"99621100", "Retail Sales", "Rs.", 0}}, {}},
    {"00000221", "221", "Paper", "Paper", "Forest Products", "Paper", "Papers", .06, .16, .53, .17, .10, .10, .05, .05, .9, 60, 35, 45, 13, 1.05, .022, .07,
     {{"48025690", "Writing & Printing Paper", "MT", 76000}, {"48109200", "Paper Boards", "MT", 69000}}, {{"47032100", "Wood Pulp", "MT", 58500}, {"47079000", "Waste Paper", "MT", 23500}}},
    {"00000231", "231", "Private Banks", "Banks - Private Sector", "Finance", "Banks", "Bank", .15, .3, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 18, 1.2, .02, 0, {}, {}, Industry::Kind::Bank},
    {"00000232", "232", "Public Banks", "Banks - Public Sector", "Finance", "Banks", "Bank", .10, .25, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 9, 1.35, .023, 0, {}, {}, Industry::Kind::Bank},
    {"00000233", "233", "Finance", "Finance & Investments", "Finance", "Finance Companies", "Finance", .16, .3, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 21, 1.3, .023, 0, {}, {}, Industry::Kind::Finance},
};
// clang-format on

} // namespace

std::span<const Industry> industries()
{
    return list;
}

const Industry& industry(const std::string& code)
{
    for (const Industry& one : list)
        if (one.code == code)
            return one;
    throw std::invalid_argument("No industry " + code + ".");
}

const std::vector<ProductPart>& separateProducts()
{
    static const std::vector<ProductPart> parts = {
        {"Ethyl Acetate", .3, {"29153300", "Butyl Acetate", "MT", 91000}, 3},
        {"Sulphuric Acid", .25, {"28070020", "Oleum", "MT", 9800}},
        {"Caustic Soda", .35, {"28152000", "Caustic Potash", "MT", 64000}},
        {"Caustic Soda", .1, {"28331100", "Glauber's Salt", "MT", 11500}},
        {"Industrial Alcohol", .18, {"29152100", "Acetic Acid", "MT", 47000}, 2},
        {"Industrial Alcohol", .14, {"29051300", "Butanol", "MT", 72000}},
        {"Industrial Alcohol", .08, {"27011920", "Steam Coal", "MT", 6400}},
        {"Sulphur", .22, {"25010020", "Rock Salt", "MT", 1900}},
        {"Sulphur", .15, {"28112990", "Brine Additives", "MT", 38000}},
        {"Sulphur", .05, {"38151900", "Catalysts", "KG", 640}},
    };
    return parts;
}
