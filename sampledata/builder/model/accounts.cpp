#include "model/accounts.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// How the whole economy did, by the year in which a financial year ends.
double economy(int year)
{
    switch (year) {
    case 2017:
        return .01;
    case 2020:
        return -.05;
    case 2021:
        return -.13;
    case 2022:
        return .15;
    case 2023:
        return .07;
    default:
        return .02 * std::sin(year * 1.7);
    }
}

// Excise duty on goods ended with the goods and services tax of July 2017; fuels still bear it.
double exciseRate(const Industry& industry, int year)
{
    if (industry.making == 0 || industry.salesToBlock == 0)
        return 0;
    const std::string sector = industry.sector;
    if (std::string(industry.word) == "Petro")
        return .14;
    if (sector == "Services" || sector == "Infrastructure" || sector == "Technology" || sector == "Energy" ||
        std::string(industry.word) == "Hospitals")
        return 0;
    return year <= 2017 ? .075 : year == 2018 ? .018 : 0;
}

// Everything that carries over from year to year.
struct State
{
    double equity = 0;
    double preference = 0;
    double premium = 0;
    double general = 0;
    double carried = 0;
    double revaluation = 0;
    double secured = 0;
    double unsecured = 0;
    double block = 0;
    double depreciated = 0;
    double inProgress = 0;
    double investments = 0;
    double cash = 0;
    double stock = 0;
    double goods = 0; // part of the stock
    double debtors = 0;
    double loans = 0;
    double otherAssets = 0;
    double creditors = 0;
    double provisions = 0;
    double deferredTax = 0; // above 0 a liability
    double advances = 0;    // banks and finance companies
    double habit = 0;       // debt to sales that the company is used to

    double reserves() const { return cents(premium + general + carried); }
    double worth() const { return cents(equity + preference + reserves() + revaluation); }
};

double roundedShare(double value)
{
    // Whole numbers of shares whatever the face value and the bonus.
    return std::max(.04, std::round(value * 25) / 25);
}

double dividendTaxRate(int year)
{
    return year <= 2020 ? .2036 : 0;
}

// A year's depreciation. What is worn out leaves the books with all that was written off on it.
void wearOut(State& state, Figures& f, double depreciation)
{
    constexpr double mostWorn = .7; // part of the block
    f["DEPN"] = cents(depreciation);
    if (cents(f["GP"] - f["DEPN"]) == 0)
        f["DEPN"] = cents(f["DEPN"] + .01);
    state.depreciated = cents(state.depreciated + f["DEPN"]);
    const double scrapped =
        cents(std::max(0., (state.depreciated - mostWorn * state.block) / (1 - mostWorn)));
    state.block = cents(state.block - scrapped);
    state.depreciated = cents(state.depreciated - scrapped);
}

void appropriate(State& state, Figures& f, const Company& company, Random& random, int year, bool pays)
{
    const double profit = f["NP"];
    const double payout = (company.house->code == "MNCA" ? .55 : .32) * random.between(.75, 1.25);
    double percent = 0;
    const double mostPaid = std::max(0., std::min(profit, state.carried + profit) * .85); // some is kept
    const double tax = 1 + dividendTaxRate(year);
    const double preferred = state.preference * .08;
    f["PRDIV"] = pays && preferred * tax <= mostPaid ? cents(preferred) : 0;
    if (pays) {
        const double paid = std::min(profit * payout, mostPaid - f["PRDIV"] * tax);
        percent = std::max(0., std::floor(paid / tax / state.equity * 20) * 5);
    }
    f["DIVR"] = cents(state.equity * percent / 100);
    f["DIVTAX"] = cents((f["DIVR"] + f["PRDIV"]) * dividendTaxRate(year));
    f["APPSTRES"] = cents(std::max(0., std::min(profit, state.carried + profit)) * .1);
    f["PNLBF"] = state.carried;
    f["APPROP"] = cents(profit + state.carried);
    f["PNLCD"] = cents(f["APPROP"] - f["DIVR"] - f["PRDIV"] - f["DIVTAX"] - f["APPSTRES"]);
    state.general = cents(state.general + f["APPSTRES"]);
    state.carried = f["PNLCD"];
}

void issueBonus(State& state, const Company& company, Date after, Date until)
{
    for (const CapitalChange& change : company.changes) {
        if (change.kind != CapitalChange::Kind::Bonus || change.day <= after || change.day > until)
            continue;
        const double issued = cents(state.equity * (change.ratio - 1));
        const double fromPremium = std::min(issued, state.premium);
        state.premium = cents(state.premium - fromPremium);
        state.general = cents(state.general - (issued - fromPremium));
        state.equity = cents(state.equity + issued);
    }
}

void describe(const State& state, Figures& f, const Plan& plan, Date day)
{
    const Company& company = plan.company;
    f["EQC"] = state.equity;
    f["PRNCPD"] = state.preference;
    f["SHARECAP"] = cents(state.equity + state.preference);
    f["FV"] = capitalAt(company, 0, day).faceValue;
    f["NOEQPDUP"] = std::round(state.equity * 1e7 / f["FV"]);
    f["SHRPRM"] = state.premium;
    f["RES"] = state.reserves();
    f["RRES"] = state.revaluation;
    f["RESTOT"] = cents(f["RES"] + f["RRES"]);
    f["EQSHWRNT"] = f["EQWRAPMY"] = 0;
    f["SLOAN"] = state.secured;
    f["TOTOLOAN"] = state.unsecured;
    const bool lender = company.industry->kind != Industry::Kind::General;
    f["DEFCRFA"] = lender ? 0 : cents(state.unsecured * .05);
    f["SECTYDEP"] = lender ? 0 : cents(state.unsecured * .08);
    f["GBL"] = state.block;
    f["ACCDEPN"] = state.depreciated;
    f["IMPARBS"] = f["LSETADJ"] = 0;
    f["CWIP"] = state.inProgress;
    f["FIXASSETS"] = cents(state.block - state.depreciated + state.inProgress);
    const double net = cents(state.block - state.depreciated);
    f["LANDBLDG"] = cents(net * .27);
    f["OTHASSETS"] = cents(net * .09);
    f["PLANTMACH"] = cents(net - f["LANDBLDG"] - f["OTHASSETS"]);
    f["INVEST"] = state.investments;
    f["INVSUB"] = plan.subsidiaries;
    f["INVGROUP"] = cents(std::max(0., state.investments - plan.subsidiaries) * .15);
    f["LNFUNDS"] = 0;
    f["ADVAN"] = state.advances;
    f["INVTOTAL"] = state.stock;
    f["SDB"] = state.debtors;
    f["CASH"] = state.cash;
    f["LOANS"] = state.loans;
    f["DTAXCA"] = std::max(0., -state.deferredTax);
    f["DTAXCL"] = std::max(0., state.deferredTax);
    f["MONEY"] = cents(state.otherAssets + f["DTAXCA"]);
    f["XASSETS"] = cents(state.otherAssets * .1);
    f["TOTCASSET"] = cents(f["INVTOTAL"] + f["SDB"] + f["CASH"] + f["LOANS"] + f["MONEY"]);
    f["SDC"] = cents(state.creditors + f["DTAXCL"]);
    f["OTHSDC"] = cents(state.creditors * .12);
    f["OLIAB"] = state.provisions;
    f["XOLIAB"] = cents(state.provisions * .1);
    f["TOTCLIAB"] = cents(f["SDC"] + f["OLIAB"]);
    f["NWCAP"] = cents(f["TOTCASSET"] - f["TOTCLIAB"]);
    f["MEXP"] = 0;
}

void perShare(Figures& f)
{
    const double shares = f["EQC"] / f["FV"];
    f["EPS"] = (f["NP"] - f["PRDIV"]) / shares;
    f["BV"] = (f["EQC"] + f["RESTOT"]) / shares;
    f["ANNDIVP"] = f["DIVPER"] = f["DIVR"] / f["EQC"] * 100;
}

// Cash flow from the difference of two balance sheets, so that it always ties.
void cashFlow(const State& before, const State& after, Figures& f)
{
    f["APBT"] = cents(f["GP"] - f["DEPN"]);
    f["ADEPN"] = f["DEPN"];
    f["AINTINC"] = f["INT"];
    f["ADIVINC"] = -f["OTHINC"];
    f["AADJUST"] = cents(f["ADEPN"] + f["AINTINC"] + f["ADIVINC"]);
    f["AOPBWCC"] = cents(f["APBT"] + f["AADJUST"]);
    f["ADITAOR"] = cents(before.debtors - after.debtors);
    f["ADISTOCK"] = cents(before.stock - after.stock);
    f["ADITP"] = cents(after.creditors - before.creditors + after.provisions - before.provisions);
    f["ADILAA"] = cents(before.loans - after.loans + before.otherAssets - after.otherAssets +
                        before.advances - after.advances);
    f["AWCC"] = cents(f["ADITAOR"] + f["ADISTOCK"] + f["ADITP"] + f["ADILAA"]);
    f["ACGFUIO"] = cents(f["AOPBWCC"] + f["AWCC"]);
    f["AINT"] = -f["INT"];
    f["ADTAXPD"] = -f["TAX"];
    f["ACFBXOI"] = cents(f["ACGFUIO"] + f["AINT"] + f["ADTAXPD"]);
    f["AXOTHERS"] = cents(f["PYADJ"] + f["EXTRAITEM"]);
    f["AXTOT"] = f["AXOTHERS"];
    f["ANCFFOA"] = cents(f["ACFBXOI"] + f["AXTOT"]);

    f["BPOFA"] = cents(before.block - before.depreciated - (after.block - after.depreciated) - f["DEPN"]);
    f["BCWIP"] = cents(before.inProgress - after.inProgress);
    const double invested = cents(after.investments - before.investments);
    f["BPINVTT"] = -std::max(0., invested);
    f["BSINVTT"] = std::max(0., -invested);
    f["BINTINC"] = cents(f["OTHINC"] * .7);
    f["BDIVINC"] = cents(f["OTHINC"] - f["BINTINC"]);
    f["BNCUIIA"] = cents(f["BPOFA"] + f["BCWIP"] + f["BPINVTT"] + f["BSINVTT"] + f["BINTINC"] + f["BDIVINC"]);

    const double longTerm = cents(after.secured - before.secured);
    const double shortTerm = cents(after.unsecured - before.unsecured);
    f["CLTBORR"] = std::max(0., longTerm);
    f["CRLTBORR"] = std::min(0., longTerm);
    f["CSTBORR"] = std::max(0., shortTerm);
    f["CRSTBORR"] = std::min(0., shortTerm);
    f["CDIVR"] = -cents(f["DIVR"] + f["PRDIV"] + f["DIVTAX"]);
    f["CNCUIFA"] = cents(f["CLTBORR"] + f["CRLTBORR"] + f["CSTBORR"] + f["CRSTBORR"] + f["CDIVR"]);
    f["CNIDCACE"] = cents(f["ANCFFOA"] + f["BNCUIIA"] + f["CNCUIFA"]);
    f["CCACEBEG"] = before.cash;
    f["CCACEEND"] = after.cash;
}

void taxes(Figures& f, State& state, Random& random, int year)
{
    const double profit = cents(f["GP"] - f["DEPN"]);
    const double rate = year <= 2019 ? .32 : .252;
    f["TAX"] = profit > 0 ? cents(profit * rate * random.between(.88, 1.02)) : 0;
    f["DEFTAX"] = profit > 0 ? cents(profit * random.between(-.01, .03)) : 0;
    f["FBTAX"] = 0;
    state.deferredTax = cents(state.deferredTax + f["DEFTAX"]);
    f["PYADJ"] = random.chance(.08) ? cents(profit * random.between(-.02, .02)) : 0;
    f["EXTRAITEM"] = random.chance(.07) ? cents(std::abs(profit) * random.between(-.15, .2)) : 0;
    f["NP"] = cents(profit - f["TAX"] - f["FBTAX"] - f["DEFTAX"] + f["PYADJ"] + f["EXTRAITEM"]);
}

// What is left of the sales before interest and depreciation.
double marginOf(const Company& company, Period year, double drift)
{
    constexpr double inBadYears = -.05;
    if (std::find(company.lossYears.begin(), company.lossYears.end(), year) != company.lossYears.end())
        return inBadYears;
    return std::clamp(company.industry->margin + company.margin + drift + .12 * economy(year / 100), -.25,
                      .48);
}

// Borrows or repays, spends or saves, until both sides of the balance sheet agree.
void balance(State& state, const Plan& plan, double sales, double least)
{
    const double other = state.block - state.depreciated + state.inProgress + state.stock + state.debtors +
                         state.loans + state.otherAssets - state.creditors - state.provisions -
                         state.deferredTax + state.advances;
    const double cash = cents(sales * least);
    const double needed = other + std::max(plan.subsidiaries, state.investments * .9) + cash - state.worth();
    const double keep = std::max((state.secured + state.unsecured) * .7, sales * state.habit);
    const double debt = cents(std::max({needed, keep, 0.}));
    state.secured = cents(debt * .72);
    state.unsecured = cents(debt - state.secured);
    const double left = state.worth() + debt - other;
    state.investments = cents(std::max(plan.subsidiaries, (left - cash) * .85));
    state.cash = cents(left - state.investments);
}

// Company 89 let its works to others for a year: it has rent in place of sales and of what they cost.
bool isLet(const Company& company, Period year)
{
    return company.code == 89 && year == 201903;
}

void letWorks(Figures& f)
{
    double rent = f["STO"] - f["EXD"];
    for (const char* cost : {"RMC", "PFC", "OMFGEXP", "SAC"}) {
        rent -= f[cost];
        f[cost] = 0;
    }
    f["STO"] = f["EXD"] = 0;
    f["OTHINC"] = cents(f["OTHINC"] + rent);
}

void tradingYear(State& state, Accounts& year, const Plan& plan, double sales, double margin, Random& random)
{
    const Industry& industry = *plan.company.industry;
    Figures& f = year.figures;
    const double part = year.months / 12.;
    const int number = year.period / 100;
    const double excise = exciseRate(industry, number);

    const double net = cents(sales * part);
    f["EXD"] = cents(net * excise);
    f["STO"] = cents(net + f["EXD"]);
    f["XINC"] = 0;
    f["OTHINC"] = cents((state.investments - plan.subsidiaries + state.cash) * .062 * part + net * .004);

    const double costs = net * (1 - margin);
    const double lumps = industry.material + industry.power + industry.staff + industry.making +
                         industry.selling + industry.other;
    const auto cost = [&](double share) { return cents(costs * share / lumps * random.between(.97, 1.03)); };
    f["RMC"] = cost(industry.material);
    f["PFC"] = cost(industry.power);
    f["EMC"] = cost(industry.staff);
    f["OMFGEXP"] = cost(industry.making);
    f["SAC"] = cost(industry.selling);
    f["OTHEXP"] = cost(industry.other);
    f["TEXMI"] = cents(costs * .004);
    f["EXPCAP"] = industry.salesToBlock < 1 ? cents(costs * .003) : 0;

    const bool areLet = isLet(plan.company, year.period);
    const double made = cents(industry.stockDays / 365 * sales * .45 * random.between(.9, 1.1));
    const double goods = areLet ? state.goods : made;
    f["OSTKWIP"] = state.goods;
    f["CSTKWIP"] = goods;
    f["STOCK_ADJ"] = cents(goods - state.goods);
    state.goods = goods;
    // Making goods for the shelf costs as much as they are worth there.
    f["RMC"] = cents(f["RMC"] + std::max(0., f["STOCK_ADJ"]));
    if (areLet)
        letWorks(f);

    f["VALUE"] = cents(f["OMFGEXP"] + f["PFC"] + f["EMC"] + f["SAC"] + f["OTHEXP"] + f["TEXMI"]);
    f["INT"] = cents((state.secured * .088 + state.unsecured * .094) * part);
    f["GP"] = cents(f["STO"] - f["EXD"] + f["OTHINC"] -
                    (f["RMC"] + f["VALUE"] - f["EXPCAP"] - f["STOCK_ADJ"]) - f["INT"]);

    const double wanted = sales / industry.salesToBlock;
    const double added =
        cents(std::max(state.block * .02, (wanted - state.block) * .55) * part + f["EXPCAP"]);
    const double worn = (state.block + added / 2) * (industry.salesToBlock > 3 ? .085 : .052) * part;
    state.block = cents(state.block + added);
    wearOut(state, f, worn);
    state.inProgress = cents(state.block * random.between(.02, .09));

    taxes(f, state, random, number);

    const auto days = [&](double count) { return cents(count / 365 * sales * random.between(.93, 1.07)); };
    state.stock = cents(goods + days(industry.stockDays * .55));
    state.debtors = days(industry.debtorDays);
    state.loans = cents(sales * .045 * random.between(.9, 1.1));
    state.otherAssets = cents(sales * .02 * random.between(.9, 1.1));
    state.creditors = days(industry.creditorDays);
    state.provisions = cents(sales * .035 * random.between(.9, 1.1));
}

void lendingYear(State& state, Accounts& year, const Plan& plan, double income, Random& random)
{
    const bool bank = plan.company.industry->kind == Industry::Kind::Bank;
    Figures& f = year.figures;
    const double part = year.months / 12.;
    const double strength = std::clamp(plan.company.margin, -.08, .08);

    f["STO"] = cents(income * part);
    f["EXD"] = f["RMC"] = f["STOCK_ADJ"] = f["OMFGEXP"] = f["PFC"] = f["EXPCAP"] = f["XINC"] = 0;
    f["OSTKWIP"] = f["CSTKWIP"] = 0;
    f["OTHINC"] = cents(f["STO"] * (bank ? .15 : .03) * random.between(.9, 1.1));
    f["INT"] = cents(f["STO"] * ((bank ? .57 : .48) - strength) * random.between(.98, 1.02));
    f["EMC"] = cents(f["STO"] * (bank ? .135 : .09));
    f["SAC"] = cents(f["STO"] * .03);
    f["OTHEXP"] = cents(f["STO"] * .095);
    f["TEXMI"] = cents(f["STO"] * random.between(.06, year.period / 100 == 2021 ? .16 : .11));
    f["VALUE"] = cents(f["EMC"] + f["SAC"] + f["OTHEXP"] + f["TEXMI"]);
    f["GP"] = cents(f["STO"] + f["OTHINC"] - f["VALUE"] - f["INT"]);

    const double total = income / (bank ? .071 : .125);
    const double added = cents(std::max(0., total * .014 - state.block));
    state.block = cents(state.block + added);
    wearOut(state, f, state.block * .07 * part);
    state.inProgress = cents(state.block * .01);
    taxes(f, state, random, year.period / 100);

    state.advances = cents(total * (bank ? .63 : .88) * random.between(.98, 1.02));
    state.loans = cents(total * .012);
    state.otherAssets = cents(total * .02);
    state.creditors = cents(total * .03);
    state.provisions = cents(total * .012);
}

void fund(State& state, const Plan& plan, double income)
{
    const bool bank = plan.company.industry->kind == Industry::Kind::Bank;
    const double total = income / (bank ? .071 : .125);
    state.investments = cents(std::max(plan.subsidiaries, total * (bank ? .24 : .04)));
    const double other = state.block - state.depreciated + state.inProgress + state.advances + state.loans +
                         state.otherAssets - state.creditors - state.provisions - state.deferredTax +
                         state.investments;
    const double borrowed = other + total * (bank ? .075 : .02) - state.worth();
    state.unsecured = cents(borrowed * (bank ? .88 : .3));
    state.secured = cents(borrowed - state.unsecured);
    state.cash = cents(state.worth() + state.secured + state.unsecured - other);
}

} // namespace

double employeesOf(const Accounts& year)
{
    const double pay = .11 * std::pow(1.06, year.period / 100 - 2026); // crores a year
    return std::max(6., std::round(year.figures.get("EMC") * 12 / year.months / pay));
}

Books simulate(const Plan& plan, Random& random)
{
    const Company& company = plan.company;
    const Industry& industry = *company.industry;
    const bool lender = industry.kind != Industry::Kind::General;

    // From the last finished year back to the beginning, so that its size is what the company is known for.
    std::vector<double> sales(plan.periods.size());
    const std::size_t last = plan.periods.size() - 2;
    std::vector<double> growth(plan.periods.size());
    for (std::size_t i = 0; i < growth.size(); ++i)
        growth[i] = std::clamp(industry.growth + company.growth +
                                   economy(plan.periods[i] / 100) * (lender ? .3 : industry.beta) +
                                   .05 * random.normal(),
                               -.35, .6);
    sales[last] = plan.sales;
    sales[last + 1] = plan.sales * (1 + growth[last + 1]);
    for (std::size_t i = last; i-- > 0;)
        sales[i] = sales[i + 1] / (1 + growth[i + 1]);

    State state;
    const double start = sales[0];
    const double total = lender ? start / (industry.kind == Industry::Kind::Bank ? .071 : .125) : start;
    const double worth = lender ? total * (industry.kind == Industry::Kind::Bank ? .09 : .17)
                                : start * std::clamp(.55 / industry.salesToBlock + .12, .2, 1.3);
    state.equity = roundedShare(worth * random.between(.06, .2));
    state.preference = !lender && random.chance(.08) ? cents(state.equity * .1) : 0;
    state.premium = cents(worth * .3);
    state.general = cents(worth * .35);
    state.carried = cents(worth - state.equity - state.premium - state.general);
    state.revaluation = !lender && random.chance(.15) ? cents(worth * .06) : 0;
    if (lender) {
        state.block = cents(total * .013);
        state.depreciated = cents(state.block * .45);
        state.advances = cents(total * (industry.kind == Industry::Kind::Bank ? .63 : .88));
        state.loans = cents(total * .012);
        state.otherAssets = cents(total * .02);
        state.creditors = cents(total * .03);
        state.provisions = cents(total * .012);
        fund(state, plan, start);
    } else {
        state.block = cents(start / industry.salesToBlock);
        state.depreciated = cents(state.block * random.between(.3, .45));
        state.inProgress = cents(state.block * .05);
        state.goods = cents(industry.stockDays / 365 * start * .45);
        state.stock = cents(industry.stockDays / 365 * start);
        state.debtors = cents(industry.debtorDays / 365 * start);
        state.loans = cents(start * .045);
        state.otherAssets = cents(start * .02);
        state.creditors = cents(industry.creditorDays / 365 * start);
        state.provisions = cents(start * .035);
        state.habit = std::max(0., random.between(-.03, .14)) / std::max(1., industry.salesToBlock * .7);
        if (company.debt >= 0 && !plan.isSubsidiary)
            state.habit = company.debt;
        balance(state, plan, start, .05);
    }

    Books books;
    double drift = 0;
    for (std::size_t i = 0; i < plan.periods.size(); ++i) {
        Accounts year{plan.periods[i], plan.months[i], {}};
        Figures& f = year.figures;
        const State before = state;
        const Date day = lastDay(year.period);
        drift = .6 * drift + .012 * random.normal();
        if (lender)
            lendingYear(state, year, plan, sales[i], random);
        else
            tradingYear(state, year, plan, sales[i], marginOf(company, year.period, drift), random);
        f["FDINT"] = f["INT"];
        f["SALES"] = f["STO"];
        f["EXCISE"] = f["EXD"];
        f["OTHMFGEXP"] = cents(f["OMFGEXP"] * .6);
        f["VRS"] = 0;
        f["INSURE"] = cents(f["OTHEXP"] * .07);
        f["DIRREM"] = cents(std::min(f["OTHEXP"] * .12, 28.));

        if (!plan.isSubsidiary)
            issueBonus(state, company, lastDay(addMonths(year.period, -year.months)), day);
        appropriate(state, f, company, random, year.period / 100, !plan.isSubsidiary);
        if (lender)
            fund(state, plan, sales[i]);
        else
            balance(state, plan, sales[i], .05);
        describe(state, f, plan, day);
        const bool bank = industry.kind == Industry::Kind::Bank;
        f["CASHRBI"] = bank ? cents(state.cash * .58) : 0;
        f["OTHCASH"] = cents(state.cash - f["CASHRBI"]);
        f["BILLSCOLL"] = bank ? cents(state.advances * .05) : 0;
        f["CONLIAB"] = cents(sales[i] * random.between(.03, .12));
        f["DIVPRYR"] = books.years.empty() ? 0 : books.years.back().figures["DIVR"];
        perShare(f);
        cashFlow(before, state, f);
        books.years.push_back(std::move(year));
    }
    return books;
}
