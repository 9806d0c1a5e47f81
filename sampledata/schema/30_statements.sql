-- Annual statements and what is derived from them. Money is in crores, per-share values in rupees.

-- Annual standalone cash-flow statement of a company. Its item columns are the names that the
-- CF_..._FMT layouts may use in FIELDNAME, SUBDIVISION and INDFIELDNAME.
CREATE TABLE CASHFLOW (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL, -- Year-end period YYYYMM; YRCLATEST.YRC_CASHFLOW holds each company's latest
    "YEAR"   INTEGER,          -- Financial year, four digits; group and period column; must be quoted in SQL
    NOM      INTEGER,          -- Months of the period, never 0; annualised = figure / NOM x 12
    APBT     DOUBLE PRECISION, -- Profit Before Tax
    ADEPN    DOUBLE PRECISION, -- Depreciation
    AINTINC  DOUBLE PRECISION, -- Interest (Net)
    ADIVINC  DOUBLE PRECISION, -- Dividend Income
    APOSOA   DOUBLE PRECISION, -- Profit on Sale of Assets
    APOSOI   DOUBLE PRECISION, -- Profit on Sale of Investments
    APROV    DOUBLE PRECISION, -- Provisions and Write-offs
    AFOREX   DOUBLE PRECISION, -- Foreign Exchange Loss or Gain
    AFLRCHRG DOUBLE PRECISION, -- Finance Lease and Rental Charges
    AAOTHERS DOUBLE PRECISION, -- Other Adjustments
    AADJUST  DOUBLE PRECISION, -- Adjustments
    AOPBWCC  DOUBLE PRECISION, -- Operating Profit Before Working Capital Changes
    ADITAOR  DOUBLE PRECISION, -- Trade and Other Receivables
    ADISTOCK DOUBLE PRECISION, -- Inventories
    ADITP    DOUBLE PRECISION, -- Trade Payables
    ADILAA   DOUBLE PRECISION, -- Loans and Advances
    ADINVEST DOUBLE PRECISION, -- Investments
    ANSOH    DOUBLE PRECISION, -- Net Stock on Hire
    ALSNOS   DOUBLE PRECISION, -- Leased Assets Net of Sale
    ATBP     DOUBLE PRECISION, -- Trade Bills Purchased
    ADIB     DOUBLE PRECISION, -- Borrowings
    ADID     DOUBLE PRECISION, -- Deposits
    ABOTHERS DOUBLE PRECISION, -- Other Working Capital Items
    AWCC     DOUBLE PRECISION, -- Working Capital Changes
    ACGFUIO  DOUBLE PRECISION, -- Cash Generated from Operations
    AINT     DOUBLE PRECISION, -- Interest Paid
    ADTAXPD  DOUBLE PRECISION, -- Direct Taxes Paid
    AADVTAX  DOUBLE PRECISION, -- Advance Tax Paid
    ACOTHERS DOUBLE PRECISION, -- Other Payments
    ADIREXP  DOUBLE PRECISION, -- Direct Expenses
    ACFBXOI  DOUBLE PRECISION, -- Cash Flow Before Extraordinary Items
    AXDEPN   DOUBLE PRECISION, -- Excess Depreciation Written Back
    AXPREMLL DOUBLE PRECISION, -- Premium on Leased Land
    AXPYTAX  DOUBLE PRECISION, -- Taxes of Earlier Years
    AXFOREX  DOUBLE PRECISION, -- Extraordinary Foreign Exchange Items
    AXOTHERS DOUBLE PRECISION, -- Other Extraordinary Items
    AXTOT    DOUBLE PRECISION, -- Extraordinary Items
    ANCFFOA  DOUBLE PRECISION, -- Net Cash from Operating Activities
    BPOFA    DOUBLE PRECISION, -- Purchase of Fixed Assets
    BSOFA    DOUBLE PRECISION, -- Sale of Fixed Assets
    BPINVTT  DOUBLE PRECISION, -- Purchase of Investments
    BSINVTT  DOUBLE PRECISION, -- Sale of Investments
    BCWIP    DOUBLE PRECISION, -- Capital Work in Progress
    BCAPSUB  DOUBLE PRECISION, -- Capital Subsidy Received
    BINVTINC DOUBLE PRECISION, -- Investment Income
    BINTINC  DOUBLE PRECISION, -- Interest Received
    BDIVINC  DOUBLE PRECISION, -- Dividend Received
    BINVISUB DOUBLE PRECISION, -- Investment in Subsidiaries
    BLTOSUB  DOUBLE PRECISION, -- Loans to Subsidiaries
    BINVGRP  DOUBLE PRECISION, -- Investment in Group Companies
    BIOSOAOC DOUBLE PRECISION, -- Issue of Shares on Acquisition of Companies
    BCOIICA  DOUBLE PRECISION, -- Cancellation of Investment in Companies Acquired
    BAOC     DOUBLE PRECISION, -- Acquisition of Companies
    BICD     DOUBLE PRECISION, -- Inter Corporate Deposits
    BOTHERS  DOUBLE PRECISION, -- Other Investing Items
    BNCUIIA  DOUBLE PRECISION, -- Net Cash Used in Investing Activities
    CIOSISP  DOUBLE PRECISION, -- Issue of Shares Including Premium
    CIOD     DOUBLE PRECISION, -- Issue of Debentures
    CLTBORR  DOUBLE PRECISION, -- Long Term Borrowings
    CBNKBORR DOUBLE PRECISION, -- Bank Borrowings
    CSTBORR  DOUBLE PRECISION, -- Short Term Borrowings
    CDEPOSIT DOUBLE PRECISION, -- Deposits
    CSHARAPP DOUBLE PRECISION, -- Share Application Money
    CSHAPREF DOUBLE PRECISION, -- Share Application Money Refunded
    CCAPSUB  DOUBLE PRECISION, -- Capital Subsidy
    CLFCB    DOUBLE PRECISION, -- Loans from Corporate Bodies
    CROROD   DOUBLE PRECISION, -- Redemption of Debentures
    CRLTBORR DOUBLE PRECISION, -- Repayment of Long Term Borrowings
    CRSTBORR DOUBLE PRECISION, -- Repayment of Short Term Borrowings
    CRFLLIAB DOUBLE PRECISION, -- Repayment of Finance Lease Liabilities
    CDIVR    DOUBLE PRECISION, -- Dividend Paid
    CSHLTRES DOUBLE PRECISION, -- Shelter Reserve
    COTHERS  DOUBLE PRECISION, -- Other Financing Items
    CNCUIFA  DOUBLE PRECISION, -- Net Cash from Financing Activities
    CNIDCACE DOUBLE PRECISION, -- Net Increase in Cash and Cash Equivalents
    AXVRS    DOUBLE PRECISION, -- Voluntary Retirement Payments
    CCACEBEG DOUBLE PRECISION, -- Cash and Cash Equivalents at the Beginning
    CCACEEND DOUBLE PRECISION, -- Cash and Cash Equivalents at the End
    CONSTRAINT PK_CASHFLOW PRIMARY KEY (CO_CODE, YRC)
);

-- Net-block (fixed-asset) figures of a company for one year; no consolidated twin. Sub-items
-- read it like BS1.
CREATE TABLE NETBLOCK (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL, -- Period code YYYYMM, joined with AG.YRC
    "YEAR"    INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM       INTEGER,          -- Months of the period; annualised sums divide by it
    LANDBLDG  DOUBLE PRECISION, -- Net block of land and buildings
    PLANTMACH DOUBLE PRECISION, -- Net block of plant and machinery
    OTHASSETS DOUBLE PRECISION, -- Net block of other fixed assets
    CONSTRAINT PK_NETBLOCK PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as BS2. Consolidated figures.
CREATE TABLE CBS2 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    OTHSDC DOUBLE PRECISION,
    CONSTRAINT PK_CBS2 PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as PL1. Consolidated figures.
CREATE TABLE CPL1 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    SALES DOUBLE PRECISION, EXCISE DOUBLE PRECISION, CSTKWIP DOUBLE PRECISION,
    OSTKWIP DOUBLE PRECISION,
    CONSTRAINT PK_CPL1 PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as PL2. Consolidated figures.
CREATE TABLE CPL2 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    FDINT DOUBLE PRECISION, DIVTAX DOUBLE PRECISION, DIRREM DOUBLE PRECISION,
    OTHMFGEXP DOUBLE PRECISION, INSURE DOUBLE PRECISION, VRS DOUBLE PRECISION,
    TEXMI DOUBLE PRECISION,
    CONSTRAINT PK_CPL2 PRIMARY KEY (CO_CODE, YRC)
);

-- Balance-sheet abstract of a company for one year; only the latest is shown. Figure columns are
-- named by ABSTRACT_DISP_FMT.FIELDNAME.
CREATE TABLE ABSTRACT (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL,
    REGNO     VARCHAR(60),      -- Registration number, text shown as stored
    PAIDCAP   DOUBLE PRECISION, -- Paid-up capital, crores
    RESERVES  DOUBLE PRECISION, -- Reserves and surplus, crores
    TOTLIAB   DOUBLE PRECISION, -- Total liabilities, crores
    TOTASSETS DOUBLE PRECISION, -- Total assets, crores
    TURNOVER  DOUBLE PRECISION, -- Turnover, crores
    PATAX     DOUBLE PRECISION, -- Profit after tax, crores
    EPS       DOUBLE PRECISION, -- Earnings per share, rupees
    CONSTRAINT PK_ABSTRACT PRIMARY KEY (CO_CODE, YRC)
);

-- Latest period codes of one company, one row a company (used in scalar sub-selects).
CREATE TABLE YRCLATEST (
    CO_CODE      INTEGER NOT NULL,
    YRC_AG       INTEGER,          -- Latest AG.YRC
    YRC_FINANCE  INTEGER,          -- Holds the same value as YRC_AG (both names are used)
    YRC_FINVIEW  INTEGER,          -- Latest FINVIEW.YRC
    YRC_CASHFLOW INTEGER,          -- Latest CASHFLOW.YRC
    YRC_FINPROD  INTEGER,          -- Latest FINPROD.YRC
    YRC_RAWPROD  INTEGER,          -- Latest RAWPROD.YRC
    CONSTRAINT PK_YRCLATEST PRIMARY KEY (CO_CODE)
);

-- Financial-overview figures of a company for one year. Joined with AG unqualified: SLOAN,
-- TOTOLOAN, CASH, TAX, FBTAX, DEFTAX, GP and DEPN must exist only in AG, PBIT and MCAP only
-- here.
CREATE TABLE FINVIEW (
    CO_CODE      INTEGER NOT NULL,
    YRC          INTEGER NOT NULL, -- Period code YYYYMM, joined with AG.YRC and LATFIN.LATEST
    "YEAR"       INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM          INTEGER,          -- Months of the period; annualised = figure / NOM x 12
    EQCAP        DOUBLE PRECISION, -- Paid-up equity, crores
    NETWORTH     DOUBLE PRECISION, -- Net worth, crores; grid row 2 of the overview
    CAPEMP       DOUBLE PRECISION, -- Capital employed, crores; grid row 3
    GBL          DOUBLE PRECISION, -- Gross block, crores; grid row 4
    NETBLK       DOUBLE PRECISION, -- Net block, crores
    WORKCAP      DOUBLE PRECISION, -- Net working capital, crores
    INVESTMT     DOUBLE PRECISION, -- Investments, crores
    TOTASSET     DOUBLE PRECISION, -- Total assets, crores; grid row 8
    STO          DOUBLE PRECISION, -- Gross sales, crores; grid row 9
    NETSTO       DOUBLE PRECISION, -- Net sales, crores; grid row 10
    OTHERINC     DOUBLE PRECISION, -- Other income, crores
    OUTPUTVAL    DOUBLE PRECISION, -- Value of output, crores
    COP          DOUBLE PRECISION, -- Cost of production, crores; grid row 13
    SELLCOST     DOUBLE PRECISION, -- Selling cost, crores
    PBIDT        DOUBLE PRECISION, -- Profit before interest, depreciation and tax, crores; grid row 15
    PBDT         DOUBLE PRECISION, -- Profit before depreciation and tax, crores; grid row 16
    PBIT         DOUBLE PRECISION, -- Profit before interest and tax, crores; grid row 17
    PBT          DOUBLE PRECISION, -- Profit before tax, crores; grid row 18
    PAT          DOUBLE PRECISION, -- Profit after tax, crores; grid row 19
    CP           DOUBLE PRECISION, -- Cash profit, crores; grid row 20
    REVEARN      DOUBLE PRECISION, -- Revenue earnings in foreign exchange, crores; grid row 21
    REVEXPN      DOUBLE PRECISION, -- Revenue expenses in foreign exchange, crores; grid row 22
    EPS          DOUBLE PRECISION, -- Earnings per share, rupees
    CEPS         DOUBLE PRECISION, -- Cash earnings per share, rupees
    BVSHARE      DOUBLE PRECISION, -- Book value per share, rupees
    MCAP         DOUBLE PRECISION, -- Market capitalisation at the year end, crores; grid row 26
    PATS         DOUBLE PRECISION, -- Profit after tax to sales, per cent
    ROG_NETWORTH DOUBLE PRECISION, -- Stored growth of net worth over the year before, per cent
    ROG_CAPEMP   DOUBLE PRECISION, -- Stored growth of capital employed over the year before, per cent
    ROG_GBL      DOUBLE PRECISION, -- Stored growth of gross block over the year before, per cent
    ROG_TOTASSET DOUBLE PRECISION, -- Stored growth of total assets over the year before, per cent
    ROG_STO      DOUBLE PRECISION, -- Stored growth of gross sales over the year before, per cent
    ROG_NETSTO   DOUBLE PRECISION, -- Stored growth of net sales over the year before, per cent
    ROG_COP      DOUBLE PRECISION, -- Stored growth of cost of production over the year before, per cent
    ROG_PBIDT    DOUBLE PRECISION, -- Stored growth of PBIDT over the year before, per cent
    ROG_PBDT     DOUBLE PRECISION, -- Stored growth of PBDT over the year before, per cent
    ROG_PBIT     DOUBLE PRECISION, -- Stored growth of PBIT over the year before, per cent
    ROG_PBT      DOUBLE PRECISION, -- Stored growth of PBT over the year before, per cent
    ROG_PAT      DOUBLE PRECISION, -- Stored growth of PAT over the year before, per cent
    ROG_CP       DOUBLE PRECISION, -- Stored growth of cash profit over the year before, per cent
    ROG_REVEARN  DOUBLE PRECISION, -- Stored growth of revenue earnings in forex over the year before, per cent
    ROG_REVEXPN  DOUBLE PRECISION, -- Stored growth of revenue expenses in forex over the year before, per cent
    ROG_MCAP     DOUBLE PRECISION, -- Stored growth of market capitalisation over the year before, per cent
    CONSTRAINT PK_FINVIEW PRIMARY KEY (CO_CODE, YRC)
);

-- Key financial ratios of a company for one year; ratio columns are named by
-- KEYFINRATIOS_FMT.FIELDNAME.
CREATE TABLE KEYFINRATIOS (
    CO_CODE  INTEGER NOT NULL, -- Company code
    YRC      INTEGER NOT NULL, -- Period code YYYYMM, matched with LATFIN.LATEST
    "YEAR"   INTEGER,          -- Financial year, four digits; must be quoted in SQL
    RONW     DOUBLE PRECISION, -- Return on net worth, per cent
    DTE      DOUBLE PRECISION, -- Debt-equity ratio
    ROCE     DOUBLE PRECISION, -- Return on capital employed, per cent
    CURRATIO DOUBLE PRECISION, -- Current ratio
    INTCOVER DOUBLE PRECISION, -- Interest cover
    INVTURN  DOUBLE PRECISION, -- Inventory turnover
    DEBTURN  DOUBLE PRECISION, -- Debtors turnover
    OPM      DOUBLE PRECISION, -- Operating profit margin, per cent
    NPM      DOUBLE PRECISION, -- Net profit margin, per cent
    CONSTRAINT PK_KEYFINRATIOS PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as KEYFINRATIOS. Consolidated figures, same layout table.
CREATE TABLE CONKEYFINRATIOS (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, RONW DOUBLE PRECISION,
    DTE DOUBLE PRECISION, ROCE DOUBLE PRECISION, CURRATIO DOUBLE PRECISION,
    INTCOVER DOUBLE PRECISION, INVTURN DOUBLE PRECISION, DEBTURN DOUBLE PRECISION,
    OPM DOUBLE PRECISION, NPM DOUBLE PRECISION,
    CONSTRAINT PK_CONKEYFINRATIOS PRIMARY KEY (CO_CODE, YRC)
);

-- Stored key ratios of an industry or business house for one year; same ratio columns as
-- KEYFINRATIOS.
CREATE TABLE INDKEYFINRATIOS (
    IND_CODE VARCHAR(30) NOT NULL, -- Group code without its two-character level prefix: INDUSTRY.OLD_CODE or HOUSE.HOUSE
    YRC      VARCHAR(6) NOT NULL,  -- Four-digit year as text (a click on it looks up KEYFINRATIOS by year)
    NOR      INTEGER,              -- Number of companies covered
    RONW     DOUBLE PRECISION,     -- Return on net worth, per cent
    DTE      DOUBLE PRECISION,     -- Debt-equity ratio
    ROCE     DOUBLE PRECISION,     -- Return on capital employed, per cent
    CURRATIO DOUBLE PRECISION,     -- Current ratio
    INTCOVER DOUBLE PRECISION,     -- Interest cover
    INVTURN  DOUBLE PRECISION,     -- Inventory turnover
    DEBTURN  DOUBLE PRECISION,     -- Debtors turnover
    OPM      DOUBLE PRECISION,     -- Operating profit margin, per cent
    NPM      DOUBLE PRECISION,     -- Net profit margin, per cent
    CONSTRAINT PK_INDKEYFINRATIOS PRIMARY KEY (IND_CODE, YRC)
);

-- Trailing-twelve-month valuation ratios of a company for one period; named by
-- VALUATION_RATIO_TTM.FIELDNAME.
CREATE TABLE TTMRATIOS (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL,
    TTMPE      DOUBLE PRECISION, -- Price to trailing earnings
    TTMPCE     DOUBLE PRECISION, -- Price to trailing cash earnings
    TTMPBV     DOUBLE PRECISION, -- Price to book value
    TTMEVPBIDT DOUBLE PRECISION, -- Enterprise value to trailing PBIDT
    TTMMCAPSTO DOUBLE PRECISION, -- Market capitalisation to trailing sales
    CONSTRAINT PK_TTMRATIOS PRIMARY KEY (CO_CODE, YRC)
);

-- Tier I capital of a bank for one year, crores; columns named by TIER_FMT.FIELDNAME.
CREATE TABLE TIERICAP (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    PAIDCAP  DOUBLE PRECISION, -- Paid-up capital
    STATRES  DOUBLE PRECISION, -- Statutory reserves
    OTHRES   DOUBLE PRECISION, -- Other reserves
    DEDUCT   DOUBLE PRECISION, -- Deductions
    TOTTIER1 DOUBLE PRECISION, -- Total Tier I capital
    CONSTRAINT PK_TIERICAP PRIMARY KEY (CO_CODE, YRC)
);

-- Capital to risk-weighted assets of a bank for one year, per cent; columns named by
-- CRAR_FMT.FIELDNAME.
CREATE TABLE CRAR (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL,
    CRARTOT   DOUBLE PRECISION, -- Total ratio
    CRARTIER1 DOUBLE PRECISION, -- Tier I ratio
    CRARTIER2 DOUBLE PRECISION, -- Tier II ratio
    CONSTRAINT PK_CRAR PRIMARY KEY (CO_CODE, YRC)
);

-- Gross credit-risk exposures of a bank for one year, crores; columns named by
-- GRO_FMT.FIELDNAME.
CREATE TABLE GCRE (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    FUNDEXP  DOUBLE PRECISION, -- Fund-based exposure
    NFUNDEXP DOUBLE PRECISION, -- Non-fund-based exposure
    TOTEXP   DOUBLE PRECISION, -- Total exposure
    CONSTRAINT PK_GCRE PRIMARY KEY (CO_CODE, YRC)
);

-- Regulatory ratios of a bank for one year; columns named by BANKKEY_FMT.FIELDNAME.
CREATE TABLE BANKKEY (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    CAPADQCY DOUBLE PRECISION, -- Capital adequacy, per cent
    NETNPA   DOUBLE PRECISION, -- Net non-performing assets to net advances, per cent
    CDRATIO  DOUBLE PRECISION, -- Credit-deposit ratio, per cent
    RETASSET DOUBLE PRECISION, -- Return on assets, per cent
    BUSEMP   DOUBLE PRECISION, -- Business per employee, crores
    PROEMP   DOUBLE PRECISION, -- Profit per employee, crores
    CONSTRAINT PK_BANKKEY PRIMARY KEY (CO_CODE, YRC)
);

-- Exposure of a bank to one industry sector in one year, crores; figures never NULL.
CREATE TABLE INDAGGEXP (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL,
    SECT_NAME VARCHAR(255) NOT NULL, -- Sector name
    FUND      DOUBLE PRECISION,      -- Funded exposure
    NONFUND   DOUBLE PRECISION,      -- Non-funded exposure
    CAPS      DOUBLE PRECISION,      -- Cap on the exposure
    AGGEXP    DOUBLE PRECISION,      -- Aggregate exposure
    TOTAGGEXP DOUBLE PRECISION,      -- Total aggregate exposure, of all sectors
    CONSTRAINT PK_INDAGGEXP PRIMARY KEY (CO_CODE, YRC, SECT_NAME)
);

-- Credit-risk exposure of a bank for one year by asset class and risk-weight band, crores; never
-- NULL. Column = band LH, EH, AH, GT + measure BV, RWA + class.
CREATE TABLE CRERWA (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    LHBVADV  DOUBLE PRECISION, -- Book value, class ADV, risk weight below 100%
    LHRWAADV DOUBLE PRECISION, -- Risk-weighted value, class ADV, risk weight below 100%
    EHBVADV  DOUBLE PRECISION, -- Book value, class ADV, risk weight at 100%
    EHRWAADV DOUBLE PRECISION, -- Risk-weighted value, class ADV, risk weight at 100%
    AHBVADV  DOUBLE PRECISION, -- Book value, class ADV, risk weight above 100%
    AHRWAADV DOUBLE PRECISION, -- Risk-weighted value, class ADV, risk weight above 100%
    GTBVADV  DOUBLE PRECISION, -- Book value, class ADV, all risk weights
    GTRWAADV DOUBLE PRECISION, -- Risk-weighted value, class ADV, all risk weights
    LHBVINV  DOUBLE PRECISION, -- Book value, class INV, risk weight below 100%
    LHRWAINV DOUBLE PRECISION, -- Risk-weighted value, class INV, risk weight below 100%
    EHBVINV  DOUBLE PRECISION, -- Book value, class INV, risk weight at 100%
    EHRWAINV DOUBLE PRECISION, -- Risk-weighted value, class INV, risk weight at 100%
    AHBVINV  DOUBLE PRECISION, -- Book value, class INV, risk weight above 100%
    AHRWAINV DOUBLE PRECISION, -- Risk-weighted value, class INV, risk weight above 100%
    GTBVINV  DOUBLE PRECISION, -- Book value, class INV, all risk weights
    GTRWAINV DOUBLE PRECISION, -- Risk-weighted value, class INV, all risk weights
    LHBVOA   DOUBLE PRECISION, -- Book value, class OA, risk weight below 100%
    LHRWAOA  DOUBLE PRECISION, -- Risk-weighted value, class OA, risk weight below 100%
    EHBVOA   DOUBLE PRECISION, -- Book value, class OA, risk weight at 100%
    EHRWAOA  DOUBLE PRECISION, -- Risk-weighted value, class OA, risk weight at 100%
    AHBVOA   DOUBLE PRECISION, -- Book value, class OA, risk weight above 100%
    AHRWAOA  DOUBLE PRECISION, -- Risk-weighted value, class OA, risk weight above 100%
    GTBVOA   DOUBLE PRECISION, -- Book value, class OA, all risk weights
    GTRWAOA  DOUBLE PRECISION, -- Risk-weighted value, class OA, all risk weights
    LHBVTF   DOUBLE PRECISION, -- Book value, class TF, risk weight below 100%
    LHRWATF  DOUBLE PRECISION, -- Risk-weighted value, class TF, risk weight below 100%
    EHBVTF   DOUBLE PRECISION, -- Book value, class TF, risk weight at 100%
    EHRWATF  DOUBLE PRECISION, -- Risk-weighted value, class TF, risk weight at 100%
    AHBVTF   DOUBLE PRECISION, -- Book value, class TF, risk weight above 100%
    AHRWATF  DOUBLE PRECISION, -- Risk-weighted value, class TF, risk weight above 100%
    GTBVTF   DOUBLE PRECISION, -- Book value, class TF, all risk weights
    GTRWATF  DOUBLE PRECISION, -- Risk-weighted value, class TF, all risk weights
    LHBVMR   DOUBLE PRECISION, -- Book value, class MR, risk weight below 100%
    LHRWAMR  DOUBLE PRECISION, -- Risk-weighted value, class MR, risk weight below 100%
    EHBVMR   DOUBLE PRECISION, -- Book value, class MR, risk weight at 100%
    EHRWAMR  DOUBLE PRECISION, -- Risk-weighted value, class MR, risk weight at 100%
    AHBVMR   DOUBLE PRECISION, -- Book value, class MR, risk weight above 100%
    AHRWAMR  DOUBLE PRECISION, -- Risk-weighted value, class MR, risk weight above 100%
    GTBVMR   DOUBLE PRECISION, -- Book value, class MR, all risk weights
    GTRWAMR  DOUBLE PRECISION, -- Risk-weighted value, class MR, all risk weights
    LHBVNMR  DOUBLE PRECISION, -- Book value, class NMR, risk weight below 100%
    LHRWANMR DOUBLE PRECISION, -- Risk-weighted value, class NMR, risk weight below 100%
    EHBVNMR  DOUBLE PRECISION, -- Book value, class NMR, risk weight at 100%
    EHRWANMR DOUBLE PRECISION, -- Risk-weighted value, class NMR, risk weight at 100%
    AHBVNMR  DOUBLE PRECISION, -- Book value, class NMR, risk weight above 100%
    AHRWANMR DOUBLE PRECISION, -- Risk-weighted value, class NMR, risk weight above 100%
    GTBVNMR  DOUBLE PRECISION, -- Book value, class NMR, all risk weights
    GTRWANMR DOUBLE PRECISION, -- Risk-weighted value, class NMR, all risk weights
    LHBVNF   DOUBLE PRECISION, -- Book value, class NF, risk weight below 100%
    LHRWANF  DOUBLE PRECISION, -- Risk-weighted value, class NF, risk weight below 100%
    EHBVNF   DOUBLE PRECISION, -- Book value, class NF, risk weight at 100%
    EHRWANF  DOUBLE PRECISION, -- Risk-weighted value, class NF, risk weight at 100%
    AHBVNF   DOUBLE PRECISION, -- Book value, class NF, risk weight above 100%
    AHRWANF  DOUBLE PRECISION, -- Risk-weighted value, class NF, risk weight above 100%
    GTBVNF   DOUBLE PRECISION, -- Book value, class NF, all risk weights
    GTRWANF  DOUBLE PRECISION, -- Risk-weighted value, class NF, all risk weights
    LHBVTC   DOUBLE PRECISION, -- Book value, class TC, risk weight below 100%
    LHRWATC  DOUBLE PRECISION, -- Risk-weighted value, class TC, risk weight below 100%
    EHBVTC   DOUBLE PRECISION, -- Book value, class TC, risk weight at 100%
    EHRWATC  DOUBLE PRECISION, -- Risk-weighted value, class TC, risk weight at 100%
    AHBVTC   DOUBLE PRECISION, -- Book value, class TC, risk weight above 100%
    AHRWATC  DOUBLE PRECISION, -- Risk-weighted value, class TC, risk weight above 100%
    GTBVTC   DOUBLE PRECISION, -- Book value, class TC, all risk weights
    GTRWATC  DOUBLE PRECISION, -- Risk-weighted value, class TC, all risk weights
    CONSTRAINT PK_CRERWA PRIMARY KEY (CO_CODE, YRC)
);

-- One subsidiary of a company in one period; captions and type letters come from GENDISPFMT.
CREATE TABLE SUBSIND (
    CO_CODE   INTEGER NOT NULL,      -- Company code of the parent
    SUBNAME   VARCHAR(255) NOT NULL, -- Name of the subsidiary
    YRC       INTEGER NOT NULL,
    NOOFSHARE DOUBLE PRECISION,      -- Number of shares held, shown as text
    FV        DOUBLE PRECISION,      -- Face value per share, rupees
    INVCOST   DOUBLE PRECISION,      -- Cost of the investment, crores
    PER_HOLD  DOUBLE PRECISION,      -- Per cent held
    SUB_YRC   INTEGER,               -- Period code YYYYMM of the subsidiary's own accounts
    DEALTNP   DOUBLE PRECISION,      -- Subsidiary's profit dealt with in the parent's accounts, this year
    NDEALTNP  DOUBLE PRECISION,      -- Subsidiary's profit not dealt with in the parent's accounts, this year
    DEALTCNP  DOUBLE PRECISION,      -- Subsidiary's profit dealt with in the parent's accounts, cumulative
    NDEALTCNP DOUBLE PRECISION,      -- Subsidiary's profit not dealt with in the parent's accounts, cumulative
    EQCSUB    DOUBLE PRECISION,      -- Equity capital of the subsidiary
    RESSUB    DOUBLE PRECISION,      -- Reserves of the subsidiary
    FIXASSETS DOUBLE PRECISION,      -- Fixed assets of the subsidiary
    NCASSETS  DOUBLE PRECISION,      -- Net current assets of the subsidiary
    STOSUB    DOUBLE PRECISION,      -- Sales of the subsidiary
    PATSUB    DOUBLE PRECISION,      -- Profit after tax of the subsidiary
    PROD1SUB  VARCHAR(255),          -- First product, text
    PROD2SUB  VARCHAR(255),          -- Second product, text
    CONSTRAINT PK_SUBSIND PRIMARY KEY (CO_CODE, SUBNAME, YRC)
);

-- Research and development spending of a company for one year, crores.
CREATE TABLE PFRD (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL,
    CAPITAL    DOUBLE PRECISION, -- Capital spending; the total shown is CAPITAL + RECURRING, so never NULL
    RECURRING  DOUBLE PRECISION, -- Recurring spending; never NULL
    PERCENTAGE DOUBLE PRECISION, -- Total as per cent of sales
    CONSTRAINT PK_PFRD PRIMARY KEY (CO_CODE, YRC)
);

-- Foreign-exchange earnings and outgo of a company for one year, crores; columns named by
-- GENDISPFMT.FIELDNAME of screen 'FOREX DATA'.
CREATE TABLE IMPEXP (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    EXPGOODS DOUBLE PRECISION, -- Exports of goods
    EXPOTHER DOUBLE PRECISION, -- Other foreign-exchange earnings
    IMPGOODS DOUBLE PRECISION, -- Imports of goods
    IMPOTHER DOUBLE PRECISION, -- Other foreign-exchange outgo
    CONSTRAINT PK_IMPEXP PRIMARY KEY (CO_CODE, YRC)
);

-- One unit of measure of power and fuel.
CREATE TABLE PFUM (
    UOM  VARCHAR(30) NOT NULL, -- Unit code
    NAME VARCHAR(100),         -- Unit name, selected as UOM
    CONSTRAINT PK_PFUM PRIMARY KEY (UOM)
);

-- One power or fuel item consumed by a company in one year.
CREATE TABLE PFDATABULK (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL,
    "YEAR"    INTEGER,               -- Financial year, four digits; must be quoted in SQL
    CATEGORY  VARCHAR(100),          -- Category of the item, selected only
    NAME      VARCHAR(255) NOT NULL, -- Item name
    UOM       VARCHAR(30),           -- Unit code, compared with PFUM.UOM; every row needs one
    QUANTITY  DOUBLE PRECISION,      -- Quantity consumed
    RATE      DOUBLE PRECISION,      -- Rate per unit, rupees
    TOTALCOST DOUBLE PRECISION,      -- Total cost, crores
    CONSTRAINT PK_PFDATABULK PRIMARY KEY (CO_CODE, YRC, NAME)
);

-- One power or fuel item used per unit of a product in one year.
CREATE TABLE PFDATAUNIT (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    "YEAR"   INTEGER,               -- Financial year, four digits; must be quoted in SQL
    CATEGORY VARCHAR(100),          -- Category of the item, selected only
    NAME     VARCHAR(255) NOT NULL, -- Item name
    UOM      VARCHAR(30),           -- Unit code, compared with PFUM.UOM; every row needs one
    PRNAME   VARCHAR(255) NOT NULL, -- Product name; second sort column
    RATE     DOUBLE PRECISION,      -- Quantity per unit of product, shown under 'Quantity'
    CONSTRAINT PK_PFDATAUNIT PRIMARY KEY (CO_CODE, YRC, PRNAME, NAME)
);

-- Deferred-tax items of a company for one year: up to 20 liability and 20 asset items, filled
-- from 1 without gaps.
CREATE TABLE DEFTAX (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL,
    LSEG1   VARCHAR(255),     -- Text of liability item 1; empty = none
    LSEG2   VARCHAR(255),     -- Text of liability item 2; empty = none
    LSEG3   VARCHAR(255),     -- Text of liability item 3; empty = none
    LSEG4   VARCHAR(255),     -- Text of liability item 4; empty = none
    LSEG5   VARCHAR(255),     -- Text of liability item 5; empty = none
    LSEG6   VARCHAR(255),     -- Text of liability item 6; empty = none
    LSEG7   VARCHAR(255),     -- Text of liability item 7; empty = none
    LSEG8   VARCHAR(255),     -- Text of liability item 8; empty = none
    LSEG9   VARCHAR(255),     -- Text of liability item 9; empty = none
    LSEG10  VARCHAR(255),     -- Text of liability item 10; empty = none
    LSEG11  VARCHAR(255),     -- Text of liability item 11; empty = none
    LSEG12  VARCHAR(255),     -- Text of liability item 12; empty = none
    LSEG13  VARCHAR(255),     -- Text of liability item 13; empty = none
    LSEG14  VARCHAR(255),     -- Text of liability item 14; empty = none
    LSEG15  VARCHAR(255),     -- Text of liability item 15; empty = none
    LSEG16  VARCHAR(255),     -- Text of liability item 16; empty = none
    LSEG17  VARCHAR(255),     -- Text of liability item 17; empty = none
    LSEG18  VARCHAR(255),     -- Text of liability item 18; empty = none
    LSEG19  VARCHAR(255),     -- Text of liability item 19; empty = none
    LSEG20  VARCHAR(255),     -- Text of liability item 20; empty = none
    LVAL1   DOUBLE PRECISION, -- Value of liability item 1, crores; NULL or 0 is not shown
    LVAL2   DOUBLE PRECISION, -- Value of liability item 2, crores; NULL or 0 is not shown
    LVAL3   DOUBLE PRECISION, -- Value of liability item 3, crores; NULL or 0 is not shown
    LVAL4   DOUBLE PRECISION, -- Value of liability item 4, crores; NULL or 0 is not shown
    LVAL5   DOUBLE PRECISION, -- Value of liability item 5, crores; NULL or 0 is not shown
    LVAL6   DOUBLE PRECISION, -- Value of liability item 6, crores; NULL or 0 is not shown
    LVAL7   DOUBLE PRECISION, -- Value of liability item 7, crores; NULL or 0 is not shown
    LVAL8   DOUBLE PRECISION, -- Value of liability item 8, crores; NULL or 0 is not shown
    LVAL9   DOUBLE PRECISION, -- Value of liability item 9, crores; NULL or 0 is not shown
    LVAL10  DOUBLE PRECISION, -- Value of liability item 10, crores; NULL or 0 is not shown
    LVAL11  DOUBLE PRECISION, -- Value of liability item 11, crores; NULL or 0 is not shown
    LVAL12  DOUBLE PRECISION, -- Value of liability item 12, crores; NULL or 0 is not shown
    LVAL13  DOUBLE PRECISION, -- Value of liability item 13, crores; NULL or 0 is not shown
    LVAL14  DOUBLE PRECISION, -- Value of liability item 14, crores; NULL or 0 is not shown
    LVAL15  DOUBLE PRECISION, -- Value of liability item 15, crores; NULL or 0 is not shown
    LVAL16  DOUBLE PRECISION, -- Value of liability item 16, crores; NULL or 0 is not shown
    LVAL17  DOUBLE PRECISION, -- Value of liability item 17, crores; NULL or 0 is not shown
    LVAL18  DOUBLE PRECISION, -- Value of liability item 18, crores; NULL or 0 is not shown
    LVAL19  DOUBLE PRECISION, -- Value of liability item 19, crores; NULL or 0 is not shown
    LVAL20  DOUBLE PRECISION, -- Value of liability item 20, crores; NULL or 0 is not shown
    ASEG1   VARCHAR(255),     -- Text of asset item 1; empty = none
    ASEG2   VARCHAR(255),     -- Text of asset item 2; empty = none
    ASEG3   VARCHAR(255),     -- Text of asset item 3; empty = none
    ASEG4   VARCHAR(255),     -- Text of asset item 4; empty = none
    ASEG5   VARCHAR(255),     -- Text of asset item 5; empty = none
    ASEG6   VARCHAR(255),     -- Text of asset item 6; empty = none
    ASEG7   VARCHAR(255),     -- Text of asset item 7; empty = none
    ASEG8   VARCHAR(255),     -- Text of asset item 8; empty = none
    ASEG9   VARCHAR(255),     -- Text of asset item 9; empty = none
    ASEG10  VARCHAR(255),     -- Text of asset item 10; empty = none
    ASEG11  VARCHAR(255),     -- Text of asset item 11; empty = none
    ASEG12  VARCHAR(255),     -- Text of asset item 12; empty = none
    ASEG13  VARCHAR(255),     -- Text of asset item 13; empty = none
    ASEG14  VARCHAR(255),     -- Text of asset item 14; empty = none
    ASEG15  VARCHAR(255),     -- Text of asset item 15; empty = none
    ASEG16  VARCHAR(255),     -- Text of asset item 16; empty = none
    ASEG17  VARCHAR(255),     -- Text of asset item 17; empty = none
    ASEG18  VARCHAR(255),     -- Text of asset item 18; empty = none
    ASEG19  VARCHAR(255),     -- Text of asset item 19; empty = none
    ASEG20  VARCHAR(255),     -- Text of asset item 20; empty = none
    AVAL1   DOUBLE PRECISION, -- Value of asset item 1, crores; NULL or 0 is not shown
    AVAL2   DOUBLE PRECISION, -- Value of asset item 2, crores; NULL or 0 is not shown
    AVAL3   DOUBLE PRECISION, -- Value of asset item 3, crores; NULL or 0 is not shown
    AVAL4   DOUBLE PRECISION, -- Value of asset item 4, crores; NULL or 0 is not shown
    AVAL5   DOUBLE PRECISION, -- Value of asset item 5, crores; NULL or 0 is not shown
    AVAL6   DOUBLE PRECISION, -- Value of asset item 6, crores; NULL or 0 is not shown
    AVAL7   DOUBLE PRECISION, -- Value of asset item 7, crores; NULL or 0 is not shown
    AVAL8   DOUBLE PRECISION, -- Value of asset item 8, crores; NULL or 0 is not shown
    AVAL9   DOUBLE PRECISION, -- Value of asset item 9, crores; NULL or 0 is not shown
    AVAL10  DOUBLE PRECISION, -- Value of asset item 10, crores; NULL or 0 is not shown
    AVAL11  DOUBLE PRECISION, -- Value of asset item 11, crores; NULL or 0 is not shown
    AVAL12  DOUBLE PRECISION, -- Value of asset item 12, crores; NULL or 0 is not shown
    AVAL13  DOUBLE PRECISION, -- Value of asset item 13, crores; NULL or 0 is not shown
    AVAL14  DOUBLE PRECISION, -- Value of asset item 14, crores; NULL or 0 is not shown
    AVAL15  DOUBLE PRECISION, -- Value of asset item 15, crores; NULL or 0 is not shown
    AVAL16  DOUBLE PRECISION, -- Value of asset item 16, crores; NULL or 0 is not shown
    AVAL17  DOUBLE PRECISION, -- Value of asset item 17, crores; NULL or 0 is not shown
    AVAL18  DOUBLE PRECISION, -- Value of asset item 18, crores; NULL or 0 is not shown
    AVAL19  DOUBLE PRECISION, -- Value of asset item 19, crores; NULL or 0 is not shown
    AVAL20  DOUBLE PRECISION, -- Value of asset item 20, crores; NULL or 0 is not shown
    LTOTAL  DOUBLE PRECISION, -- Total of the liability items, crores
    ATOTAL  DOUBLE PRECISION, -- Total of the asset items, crores
    CONSTRAINT PK_DEFTAX PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as DEFTAX. Consolidated items; also read by the screen 'DEFERRED TAXATION'.
CREATE TABLE CONSOLDEFTAX (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, LSEG1 VARCHAR(255), LSEG2 VARCHAR(255),
    LSEG3 VARCHAR(255), LSEG4 VARCHAR(255), LSEG5 VARCHAR(255), LSEG6 VARCHAR(255),
    LSEG7 VARCHAR(255), LSEG8 VARCHAR(255), LSEG9 VARCHAR(255), LSEG10 VARCHAR(255),
    LSEG11 VARCHAR(255), LSEG12 VARCHAR(255), LSEG13 VARCHAR(255), LSEG14 VARCHAR(255),
    LSEG15 VARCHAR(255), LSEG16 VARCHAR(255), LSEG17 VARCHAR(255), LSEG18 VARCHAR(255),
    LSEG19 VARCHAR(255), LSEG20 VARCHAR(255), LVAL1 DOUBLE PRECISION, LVAL2 DOUBLE PRECISION,
    LVAL3 DOUBLE PRECISION, LVAL4 DOUBLE PRECISION, LVAL5 DOUBLE PRECISION,
    LVAL6 DOUBLE PRECISION, LVAL7 DOUBLE PRECISION, LVAL8 DOUBLE PRECISION,
    LVAL9 DOUBLE PRECISION, LVAL10 DOUBLE PRECISION, LVAL11 DOUBLE PRECISION,
    LVAL12 DOUBLE PRECISION, LVAL13 DOUBLE PRECISION, LVAL14 DOUBLE PRECISION,
    LVAL15 DOUBLE PRECISION, LVAL16 DOUBLE PRECISION, LVAL17 DOUBLE PRECISION,
    LVAL18 DOUBLE PRECISION, LVAL19 DOUBLE PRECISION, LVAL20 DOUBLE PRECISION, ASEG1 VARCHAR(255),
    ASEG2 VARCHAR(255), ASEG3 VARCHAR(255), ASEG4 VARCHAR(255), ASEG5 VARCHAR(255),
    ASEG6 VARCHAR(255), ASEG7 VARCHAR(255), ASEG8 VARCHAR(255), ASEG9 VARCHAR(255),
    ASEG10 VARCHAR(255), ASEG11 VARCHAR(255), ASEG12 VARCHAR(255), ASEG13 VARCHAR(255),
    ASEG14 VARCHAR(255), ASEG15 VARCHAR(255), ASEG16 VARCHAR(255), ASEG17 VARCHAR(255),
    ASEG18 VARCHAR(255), ASEG19 VARCHAR(255), ASEG20 VARCHAR(255), AVAL1 DOUBLE PRECISION,
    AVAL2 DOUBLE PRECISION, AVAL3 DOUBLE PRECISION, AVAL4 DOUBLE PRECISION,
    AVAL5 DOUBLE PRECISION, AVAL6 DOUBLE PRECISION, AVAL7 DOUBLE PRECISION,
    AVAL8 DOUBLE PRECISION, AVAL9 DOUBLE PRECISION, AVAL10 DOUBLE PRECISION,
    AVAL11 DOUBLE PRECISION, AVAL12 DOUBLE PRECISION, AVAL13 DOUBLE PRECISION,
    AVAL14 DOUBLE PRECISION, AVAL15 DOUBLE PRECISION, AVAL16 DOUBLE PRECISION,
    AVAL17 DOUBLE PRECISION, AVAL18 DOUBLE PRECISION, AVAL19 DOUBLE PRECISION,
    AVAL20 DOUBLE PRECISION, LTOTAL DOUBLE PRECISION, ATOTAL DOUBLE PRECISION,
    CONSTRAINT PK_CONSOLDEFTAX PRIMARY KEY (CO_CODE, YRC)
);

-- One related party of a company in one year.
CREATE TABLE DBDRPT1 (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL,
    NAME    VARCHAR(255) NOT NULL, -- Name of the related party
    RELN    VARCHAR(255),          -- Relationship; second sort column
    CONSTRAINT PK_DBDRPT1 PRIMARY KEY (CO_CODE, YRC, NAME)
);

-- One kind of related-party transaction in one year; amounts per class of related party, crores.
CREATE TABLE DBDRPT2 (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL,
    NAT_TRANS VARCHAR(255) NOT NULL, -- Nature of the transaction; second sort column
    ASSOC     DOUBLE PRECISION,      -- Amount with associates
    SUBSI     DOUBLE PRECISION,      -- Amount with subsidiaries
    KMP       DOUBLE PRECISION,      -- Amount with key management personnel
    RKMP      DOUBLE PRECISION,      -- Amount with relatives of key management personnel
    JV        DOUBLE PRECISION,      -- Amount with joint ventures
    IND       DOUBLE PRECISION,      -- Amount with individuals who control the company
    OTH       DOUBLE PRECISION,      -- Amount with others
    HC        DOUBLE PRECISION,      -- Amount with the holding company
    CONSTRAINT PK_DBDRPT2 PRIMARY KEY (CO_CODE, YRC, NAT_TRANS)
);

-- One quoted equity investment of a company in one year. Joined with LATESTEQC, which alone has
-- DLYPRICE and PRICEDATE; write YRC qualified there.
CREATE TABLE QUOTED (
    CO_CODE    INTEGER NOT NULL,      -- Code of the investing company
    INVCO_CODE INTEGER,               -- Code of the company invested in; NULL = not in the database
    INVCO_NAME VARCHAR(255) NOT NULL, -- Name of the company or fund invested in
    YRC        INTEGER NOT NULL,
    "YEAR"     INTEGER,               -- Financial year, four digits, for the screener's Aggregate mode; must be quoted in SQL
    N_SH_HLD   DOUBLE PRECISION,      -- Number of shares or units held; market value = price x this / 10000000
    VAL_F_INV  DOUBLE PRECISION,      -- Cost of the investment, crores
    CONSTRAINT PK_QUOTED PRIMARY KEY (CO_CODE, YRC, INVCO_NAME)
);

-- Same columns as QUOTED. Unquoted equity investments.
CREATE TABLE UNQUOTED (
    CO_CODE INTEGER NOT NULL, INVCO_CODE INTEGER, INVCO_NAME VARCHAR(255) NOT NULL,
    YRC INTEGER NOT NULL, "YEAR" INTEGER, N_SH_HLD DOUBLE PRECISION, VAL_F_INV DOUBLE PRECISION,
    CONSTRAINT PK_UNQUOTED PRIMARY KEY (CO_CODE, YRC, INVCO_NAME)
);

-- Same columns as QUOTED. Quoted fund units; only the latest YRC is shown.
CREATE TABLE QUOTEDUNITS (
    CO_CODE INTEGER NOT NULL, INVCO_CODE INTEGER, INVCO_NAME VARCHAR(255) NOT NULL,
    YRC INTEGER NOT NULL, "YEAR" INTEGER, N_SH_HLD DOUBLE PRECISION, VAL_F_INV DOUBLE PRECISION,
    CONSTRAINT PK_QUOTEDUNITS PRIMARY KEY (CO_CODE, YRC, INVCO_NAME)
);

-- Same columns as QUOTED. Unquoted fund units; only the latest YRC is shown.
CREATE TABLE UNQUOTEDUNITS (
    CO_CODE INTEGER NOT NULL, INVCO_CODE INTEGER, INVCO_NAME VARCHAR(255) NOT NULL,
    YRC INTEGER NOT NULL, "YEAR" INTEGER, N_SH_HLD DOUBLE PRECISION, VAL_F_INV DOUBLE PRECISION,
    CONSTRAINT PK_UNQUOTEDUNITS PRIMARY KEY (CO_CODE, YRC, INVCO_NAME)
);

-- One holding in a further INVESTMENTS section (): GENDISPFMT rows with SCREENERNODE 'Government
-- Securities', FIELDFROM 'GOVTSEC' and FIELDNAMEs SECNAME, YRC, VAL_F_INV in this order.
CREATE TABLE GOVTSEC (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL,      -- Period code YYYYMM; only the latest is shown; grid column 1 gives the conversion period
    SECNAME   VARCHAR(255) NOT NULL, -- Name of the security, left-aligned
    VAL_F_INV DOUBLE PRECISION,      -- Cost, crores; summed in the Total row
    CONSTRAINT PK_GOVTSEC PRIMARY KEY (CO_CODE, YRC, SECNAME)
);

-- Same columns as GOVTSEC. A second section of this kind (), SCREENERNODE 'Debentures'.
CREATE TABLE DEBENTURE (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, SECNAME VARCHAR(255) NOT NULL,
    VAL_F_INV DOUBLE PRECISION,
    CONSTRAINT PK_DEBENTURE PRIMARY KEY (CO_CODE, YRC, SECNAME)
);

-- Segment assets, liabilities and spending of a company for one year; one row for every FINSEG
-- row, since both are read in step.
CREATE TABLE FINSEGCA (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,
    SEGTYPE  INTEGER NOT NULL, -- Segment kind: 1 product, 2 geographical, 3 mixed
    NOM      INTEGER,          -- Months of the year
    CASASS   DOUBLE PRECISION, -- Total segment assets, crores
    CASLIAB  DOUBLE PRECISION, -- Total segment liabilities, crores
    CACAPEX  DOUBLE PRECISION, -- Total capital expenditure, crores
    CADEPN   DOUBLE PRECISION, -- Total depreciation and amortisation, crores
    CANCEXP  DOUBLE PRECISION, -- Total non-cash expenditure, crores
    STOSEG1  VARCHAR(255),     -- Name of segment 1, as in FINSEG
    STOSEG2  VARCHAR(255),     -- Name of segment 2, as in FINSEG
    STOSEG3  VARCHAR(255),     -- Name of segment 3, as in FINSEG
    STOSEG4  VARCHAR(255),     -- Name of segment 4, as in FINSEG
    STOSEG5  VARCHAR(255),     -- Name of segment 5, as in FINSEG
    STOSEG6  VARCHAR(255),     -- Name of segment 6, as in FINSEG
    STOSEG7  VARCHAR(255),     -- Name of segment 7, as in FINSEG
    STOSEG8  VARCHAR(255),     -- Name of segment 8, as in FINSEG
    STOSEG9  VARCHAR(255),     -- Name of segment 9, as in FINSEG
    STOSEG10 VARCHAR(255),     -- Name of segment 10, as in FINSEG
    SASS1    DOUBLE PRECISION, -- Assets of segment 1, crores; sub-item of CASASS
    SASS2    DOUBLE PRECISION, -- Assets of segment 2, crores; sub-item of CASASS
    SASS3    DOUBLE PRECISION, -- Assets of segment 3, crores; sub-item of CASASS
    SASS4    DOUBLE PRECISION, -- Assets of segment 4, crores; sub-item of CASASS
    SASS5    DOUBLE PRECISION, -- Assets of segment 5, crores; sub-item of CASASS
    SASS6    DOUBLE PRECISION, -- Assets of segment 6, crores; sub-item of CASASS
    SASS7    DOUBLE PRECISION, -- Assets of segment 7, crores; sub-item of CASASS
    SASS8    DOUBLE PRECISION, -- Assets of segment 8, crores; sub-item of CASASS
    SASS9    DOUBLE PRECISION, -- Assets of segment 9, crores; sub-item of CASASS
    SASS10   DOUBLE PRECISION, -- Assets of segment 10, crores; sub-item of CASASS
    SLIAB1   DOUBLE PRECISION, -- Liabilities of segment 1, crores; sub-item of CASLIAB
    SLIAB2   DOUBLE PRECISION, -- Liabilities of segment 2, crores; sub-item of CASLIAB
    SLIAB3   DOUBLE PRECISION, -- Liabilities of segment 3, crores; sub-item of CASLIAB
    SLIAB4   DOUBLE PRECISION, -- Liabilities of segment 4, crores; sub-item of CASLIAB
    SLIAB5   DOUBLE PRECISION, -- Liabilities of segment 5, crores; sub-item of CASLIAB
    SLIAB6   DOUBLE PRECISION, -- Liabilities of segment 6, crores; sub-item of CASLIAB
    SLIAB7   DOUBLE PRECISION, -- Liabilities of segment 7, crores; sub-item of CASLIAB
    SLIAB8   DOUBLE PRECISION, -- Liabilities of segment 8, crores; sub-item of CASLIAB
    SLIAB9   DOUBLE PRECISION, -- Liabilities of segment 9, crores; sub-item of CASLIAB
    SLIAB10  DOUBLE PRECISION, -- Liabilities of segment 10, crores; sub-item of CASLIAB
    CONSTRAINT PK_FINSEGCA PRIMARY KEY (CO_CODE, YRC, SEGTYPE)
);

-- Same columns as FINSEGCA. Consolidated figures, read in step with CONSEG.
CREATE TABLE CONSEGCA (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, SEGTYPE INTEGER NOT NULL, NOM INTEGER,
    CASASS DOUBLE PRECISION, CASLIAB DOUBLE PRECISION, CACAPEX DOUBLE PRECISION,
    CADEPN DOUBLE PRECISION, CANCEXP DOUBLE PRECISION, STOSEG1 VARCHAR(255), STOSEG2 VARCHAR(255),
    STOSEG3 VARCHAR(255), STOSEG4 VARCHAR(255), STOSEG5 VARCHAR(255), STOSEG6 VARCHAR(255),
    STOSEG7 VARCHAR(255), STOSEG8 VARCHAR(255), STOSEG9 VARCHAR(255), STOSEG10 VARCHAR(255),
    SASS1 DOUBLE PRECISION, SASS2 DOUBLE PRECISION, SASS3 DOUBLE PRECISION,
    SASS4 DOUBLE PRECISION, SASS5 DOUBLE PRECISION, SASS6 DOUBLE PRECISION,
    SASS7 DOUBLE PRECISION, SASS8 DOUBLE PRECISION, SASS9 DOUBLE PRECISION,
    SASS10 DOUBLE PRECISION, SLIAB1 DOUBLE PRECISION, SLIAB2 DOUBLE PRECISION,
    SLIAB3 DOUBLE PRECISION, SLIAB4 DOUBLE PRECISION, SLIAB5 DOUBLE PRECISION,
    SLIAB6 DOUBLE PRECISION, SLIAB7 DOUBLE PRECISION, SLIAB8 DOUBLE PRECISION,
    SLIAB9 DOUBLE PRECISION, SLIAB10 DOUBLE PRECISION,
    CONSTRAINT PK_CONSEGCA PRIMARY KEY (CO_CODE, YRC, SEGTYPE)
);

-- Annual stand-alone accounts, one row per company and year end, money in crores. Must NOT have
-- columns RES, FV, EQC, NOEQPDUP (BS1), OTHSDC (BS2), FDINT (PL2), MCAP or FACTOR.
CREATE TABLE AG (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL, -- Year-end period code YYYYMM; SQL computes YRC-100 and SUBSTR(YRC,1,4)
    "YEAR"    INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM       INTEGER,          -- Number of months of the period; figures are annualised as figure / NOM * 12
    STO       DOUBLE PRECISION, -- Gross sales, crores; net sales = STO - EXD; total operating income (TOPINC)
    EXD       DOUBLE PRECISION, -- Excise duty, crores
    OTHINC    DOUBLE PRECISION, -- Other income, crores
    RMC       DOUBLE PRECISION, -- Raw-material cost, crores
    STOCK_ADJ DOUBLE PRECISION, -- Stock adjustment, crores; subtracted from costs
    "VALUE"   DOUBLE PRECISION, -- Operating cost item, crores; operating expenses = "VALUE" + RMC - EXPCAP - STOCK_ADJ
    EXPCAP    DOUBLE PRECISION, -- Expenses capitalised, crores
    OMFGEXP   DOUBLE PRECISION, -- Other manufacturing expenses, crores
    PFC       DOUBLE PRECISION, -- Power and fuel cost, crores
    EMC       DOUBLE PRECISION, -- Employee cost, crores
    SAC       DOUBLE PRECISION, -- Selling and administration cost, crores
    OTHEXP    DOUBLE PRECISION, -- Other expenses, crores
    GP        DOUBLE PRECISION, -- Gross profit before depreciation and tax, crores
    "INT"     DOUBLE PRECISION, -- Interest, crores; must be quoted in SQL
    DEPN      DOUBLE PRECISION, -- Depreciation, crores
    TAX       DOUBLE PRECISION, -- Tax, crores
    FBTAX     DOUBLE PRECISION, -- Fringe-benefit tax, crores
    DEFTAX    DOUBLE PRECISION, -- Deferred tax of the year, crores
    NP        DOUBLE PRECISION, -- Net profit, crores
    PYADJ     DOUBLE PRECISION, -- Prior-year adjustments, crores
    EXTRAITEM DOUBLE PRECISION, -- Extraordinary items, crores
    EPS       DOUBLE PRECISION, -- Earnings per share, rupees, unadjusted; adjusted EPS = EPS / HILOW.FACTOR
    BV        DOUBLE PRECISION, -- Book value per share, rupees; read unqualified beside BS1, so BS1 must NOT have BV
    DIVR      DOUBLE PRECISION, -- Equity dividend, crores; dividend per share = DIVR / BS1.EQC * BS1.FV
    ANNDIVP   DOUBLE PRECISION, -- Annual dividend, per cent of face value; yield = ANNDIVP x BS1.FV / HILOW "CLOSE"
    DIVPER    DOUBLE PRECISION, -- Dividend item, per cent; summed per sector and year
    PRDIV     DOUBLE PRECISION, -- Preference dividend, crores
    DIVTAX    DOUBLE PRECISION, -- Dividend tax, crores; always qualified beside PL2.DIVTAX
    DIVPRYR   DOUBLE PRECISION, -- Dividend of the previous year, crores; summed per sector and year
    APPROP    DOUBLE PRECISION, -- Appropriations, crores; summed per sector and year
    APPSTRES  DOUBLE PRECISION, -- Appropriation to reserves, crores; summed per sector and year
    PNLBF     DOUBLE PRECISION, -- Profit-and-loss balance brought forward, crores; summed per sector and year
    PNLCD     DOUBLE PRECISION, -- Profit-and-loss balance carried down, crores; summed per sector and year
    XINC      DOUBLE PRECISION, -- Further income item, crores; summed per sector and year
    SHARECAP  DOUBLE PRECISION, -- Share capital, crores
    RESTOT    DOUBLE PRECISION, -- Total reserves, crores
    EQSHWRNT  DOUBLE PRECISION, -- Equity share warrants, crores
    EQWRAPMY  DOUBLE PRECISION, -- Equity application money, crores
    SLOAN     DOUBLE PRECISION, -- Secured loans, crores; read unqualified beside BS1 and LATESTEQC, which must NOT have SLOAN
    TOTOLOAN  DOUBLE PRECISION, -- Other (unsecured) loans, crores
    GBL       DOUBLE PRECISION, -- Gross block, crores; read unqualified beside BS2, which must NOT have GBL
    ACCDEPN   DOUBLE PRECISION, -- Accumulated depreciation, crores
    IMPARBS   DOUBLE PRECISION, -- Impairment of assets, crores
    LSETADJ   DOUBLE PRECISION, -- Lease adjustment, crores
    CWIP      DOUBLE PRECISION, -- Capital work in progress, crores
    FIXASSETS DOUBLE PRECISION, -- Fixed assets, crores; total assets = FIXASSETS + LNFUNDS + INVEST + ADVAN + NWCAP + MEXP
    INVEST    DOUBLE PRECISION, -- Investments, crores; read unqualified beside BS2, which must NOT have INVEST
    LNFUNDS   DOUBLE PRECISION, -- Loan funds given, crores
    ADVAN     DOUBLE PRECISION, -- Advances (finance companies), crores
    INVTOTAL  DOUBLE PRECISION, -- Total inventory, crores; read unqualified beside BS2, which must NOT have INVTOTAL
    SDB       DOUBLE PRECISION, -- Sundry debtors, crores; read unqualified beside BS2, which must NOT have SDB
    CASH      DOUBLE PRECISION, -- Cash and bank balance, crores
    LOANS     DOUBLE PRECISION, -- Loans given, crores; read unqualified beside BS2, which must NOT have LOANS
    MONEY     DOUBLE PRECISION, -- Other current-asset item, crores; read unqualified beside BS2, which must NOT have MONEY
    DTAXCA    DOUBLE PRECISION, -- Deferred-tax asset within current assets, crores
    TOTCASSET DOUBLE PRECISION, -- Total current assets, crores
    SDC       DOUBLE PRECISION, -- Sundry creditors, crores; read unqualified beside BS2, which must NOT have SDC
    OLIAB     DOUBLE PRECISION, -- Other liabilities, crores; read unqualified beside BS2, which must NOT have OLIAB
    DTAXCL    DOUBLE PRECISION, -- Deferred-tax liability within current liabilities, crores
    TOTCLIAB  DOUBLE PRECISION, -- Total current liabilities, crores
    NWCAP     DOUBLE PRECISION, -- Net working capital, crores
    MEXP      DOUBLE PRECISION, -- Miscellaneous expenditure, crores
    CONLIAB   DOUBLE PRECISION, -- Contingent liabilities, crores; summed per sector and year
    XASSETS   DOUBLE PRECISION, -- Further asset item, crores; summed per sector and year
    XOLIAB    DOUBLE PRECISION, -- Further liability item, crores; summed per sector and year
    DEFCRFA   DOUBLE PRECISION, -- Deferred credit for fixed assets, crores; summed per sector and year
    SECTYDEP  DOUBLE PRECISION, -- Security deposits, crores; summed per sector and year
    CASHRBI   DOUBLE PRECISION, -- Cash with the central bank (banks), crores; summed per sector and year
    OTHCASH   DOUBLE PRECISION, -- Other cash balances, crores; summed per sector and year
    BILLSCOLL DOUBLE PRECISION, -- Bills for collection (banks), crores; summed per sector and year
    CONSTRAINT PK_AG PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as AG. Annual consolidated accounts of a company. Must NOT have column RES, which
-- SQL reads unqualified from CBS1.
CREATE TABLE CAG (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    STO DOUBLE PRECISION, EXD DOUBLE PRECISION, OTHINC DOUBLE PRECISION, RMC DOUBLE PRECISION,
    STOCK_ADJ DOUBLE PRECISION, "VALUE" DOUBLE PRECISION, EXPCAP DOUBLE PRECISION,
    OMFGEXP DOUBLE PRECISION, PFC DOUBLE PRECISION, EMC DOUBLE PRECISION, SAC DOUBLE PRECISION,
    OTHEXP DOUBLE PRECISION, GP DOUBLE PRECISION, "INT" DOUBLE PRECISION, DEPN DOUBLE PRECISION,
    TAX DOUBLE PRECISION, FBTAX DOUBLE PRECISION, DEFTAX DOUBLE PRECISION, NP DOUBLE PRECISION,
    PYADJ DOUBLE PRECISION, EXTRAITEM DOUBLE PRECISION, EPS DOUBLE PRECISION, BV DOUBLE PRECISION,
    DIVR DOUBLE PRECISION, ANNDIVP DOUBLE PRECISION, DIVPER DOUBLE PRECISION,
    PRDIV DOUBLE PRECISION, DIVTAX DOUBLE PRECISION, DIVPRYR DOUBLE PRECISION,
    APPROP DOUBLE PRECISION, APPSTRES DOUBLE PRECISION, PNLBF DOUBLE PRECISION,
    PNLCD DOUBLE PRECISION, XINC DOUBLE PRECISION, SHARECAP DOUBLE PRECISION,
    RESTOT DOUBLE PRECISION, EQSHWRNT DOUBLE PRECISION, EQWRAPMY DOUBLE PRECISION,
    SLOAN DOUBLE PRECISION, TOTOLOAN DOUBLE PRECISION, GBL DOUBLE PRECISION,
    ACCDEPN DOUBLE PRECISION, IMPARBS DOUBLE PRECISION, LSETADJ DOUBLE PRECISION,
    CWIP DOUBLE PRECISION, FIXASSETS DOUBLE PRECISION, INVEST DOUBLE PRECISION,
    LNFUNDS DOUBLE PRECISION, ADVAN DOUBLE PRECISION, INVTOTAL DOUBLE PRECISION,
    SDB DOUBLE PRECISION, CASH DOUBLE PRECISION, LOANS DOUBLE PRECISION, MONEY DOUBLE PRECISION,
    DTAXCA DOUBLE PRECISION, TOTCASSET DOUBLE PRECISION, SDC DOUBLE PRECISION,
    OLIAB DOUBLE PRECISION, DTAXCL DOUBLE PRECISION, TOTCLIAB DOUBLE PRECISION,
    NWCAP DOUBLE PRECISION, MEXP DOUBLE PRECISION, CONLIAB DOUBLE PRECISION,
    XASSETS DOUBLE PRECISION, XOLIAB DOUBLE PRECISION, DEFCRFA DOUBLE PRECISION,
    SECTYDEP DOUBLE PRECISION, CASHRBI DOUBLE PRECISION, OTHCASH DOUBLE PRECISION,
    BILLSCOLL DOUBLE PRECISION, EPS1 DOUBLE PRECISION, NPAMI DOUBLE PRECISION,
    MININTP2 DOUBLE PRECISION, MININTL DOUBLE PRECISION,
    CONSTRAINT PK_CAG PRIMARY KEY (CO_CODE, YRC)
);

-- Balance-sheet details, first part, stand-alone, one row per company and year end, crores. Must
-- NOT have columns BV, SLOAN, TOTOLOAN, which SQL reads unqualified from AG.
CREATE TABLE BS1 (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL, -- Year-end period code YYYYMM; joined with AG.YRC
    "YEAR"   INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM      INTEGER,          -- Number of months of the period; needed by annualised group sums
    EQC      DOUBLE PRECISION, -- Equity capital, crores; score board reads only rows with EQC > 0; a divisor elsewhere
    FV       DOUBLE PRECISION, -- Face value per share, rupees; AG must NOT have FV
    NOEQPDUP DOUBLE PRECISION, -- Number of paid-up equity shares; a divisor, so DOUBLE PRECISION; NOEQPDUP / 1000000 must not be 0
    PRNCPD   DOUBLE PRECISION, -- Preference capital, crores; equity = AG.SHARECAP - PRNCPD
    SHRPRM   DOUBLE PRECISION, -- Share premium, crores
    RES      DOUBLE PRECISION, -- Reserves, crores; read unqualified beside AG, which must NOT have RES
    RRES     DOUBLE PRECISION, -- Revaluation reserve, crores; subtracted also from CAG figures
    INVSUB   DOUBLE PRECISION, -- Investments in subsidiaries, crores
    INVGROUP DOUBLE PRECISION, -- Investments in group companies, crores
    CONSTRAINT PK_BS1 PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as BS1. Consolidated. Joined with CAG and CONQUARTERLY; RES is read unqualified
-- beside CAG.
CREATE TABLE CBS1 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    EQC DOUBLE PRECISION, FV DOUBLE PRECISION, NOEQPDUP DOUBLE PRECISION, PRNCPD DOUBLE PRECISION,
    SHRPRM DOUBLE PRECISION, RES DOUBLE PRECISION, RRES DOUBLE PRECISION, INVSUB DOUBLE PRECISION,
    INVGROUP DOUBLE PRECISION,
    CONSTRAINT PK_CBS1 PRIMARY KEY (CO_CODE, YRC)
);

-- Balance-sheet details, second part, stand-alone, crores. Must NOT have any column of AG except
-- CO_CODE, YRC, "YEAR" and NOM.
CREATE TABLE BS2 (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL, -- Year-end period code YYYYMM; joined with AG.YRC
    "YEAR"  INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM     INTEGER,          -- Number of months of the period
    OTHSDC  DOUBLE PRECISION, -- Other sundry creditors, crores; AG must NOT have OTHSDC
    CONSTRAINT PK_BS2 PRIMARY KEY (CO_CODE, YRC)
);

-- Profit-and-loss details, first part, stand-alone, one row per company and year end, crores;
-- FINSTAT.DETAILS and FINSUBDIV_FMT.SUBDIVISION name its columns.
CREATE TABLE PL1 (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL, -- Year-end period code YYYYMM; joined with AG.YRC
    "YEAR"  INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM     INTEGER,          -- Number of months of the period
    SALES   DOUBLE PRECISION, -- Sales before excise, crores; sub-item below AG.STO
    EXCISE  DOUBLE PRECISION, -- Excise duty, crores; sub-item below AG.STO
    CSTKWIP DOUBLE PRECISION, -- Closing stock of work in progress, crores
    OSTKWIP DOUBLE PRECISION, -- Opening stock of work in progress, crores
    CONSTRAINT PK_PL1 PRIMARY KEY (CO_CODE, YRC)
);

-- Profit-and-loss details, second part, stand-alone, one row per company and year end, crores;
-- FINSTAT.DETAILS and FINSUBDIV_FMT.SUBDIVISION name its columns.
CREATE TABLE PL2 (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL, -- Year-end period code YYYYMM; joined with AG.YRC
    "YEAR"    INTEGER,          -- Financial year, four digits; must be quoted in SQL
    NOM       INTEGER,          -- Number of months of the period
    FDINT     DOUBLE PRECISION, -- Interest, crores; read unqualified: AG and CASHFLOW must NOT have FDINT
    DIVTAX    DOUBLE PRECISION, -- Dividend tax, crores; subtracted from AG.NP; always qualified
    DIRREM    DOUBLE PRECISION, -- Directors' remuneration, crores
    OTHMFGEXP DOUBLE PRECISION, -- Other manufacturing expenses, crores
    INSURE    DOUBLE PRECISION, -- Insurance, crores
    VRS       DOUBLE PRECISION, -- Voluntary-retirement cost, crores; subtracted in total cost of goods sold (TOCGS)
    TEXMI     DOUBLE PRECISION, -- Miscellaneous expenses, crores; subtracted in net profit before interest and tax (TONP)
    CONSTRAINT PK_PL2 PRIMARY KEY (CO_CODE, YRC)
);

-- Stored annual ratios of a company; layout tables VALUATION_RATIO and DUPONT_RATIO name its
-- columns in FIELDNAME.
CREATE TABLE RATIOS (
    CO_CODE   INTEGER NOT NULL,
    YRC       INTEGER NOT NULL, -- Year-end period code YYYYMM
    "YEAR"    INTEGER,          -- Holds the SAME period code YYYYMM as YRC, not a four-digit year, because it is compared with a period code
    PE        DOUBLE PRECISION, -- Year-end price-earnings ratio
    PBV       DOUBLE PRECISION, -- Price to book value
    PCEPS     DOUBLE PRECISION, -- Price to cash EPS, for VALUATION_RATIO rows
    EVEBIDTA  DOUBLE PRECISION, -- Enterprise value to operating profit, for VALUATION_RATIO rows
    MCAPSALES DOUBLE PRECISION, -- Market capitalisation to sales, for VALUATION_RATIO rows
    PATSALES  DOUBLE PRECISION, -- Profit after tax to sales, per cent, for DUPONT_RATIO rows
    SALESGBL  DOUBLE PRECISION, -- Sales to gross block, for DUPONT_RATIO rows
    GBLNW     DOUBLE PRECISION, -- Gross block to net worth, for DUPONT_RATIO rows
    CONSTRAINT PK_RATIOS PRIMARY KEY (CO_CODE, YRC)
);

-- Annual fund-flow statement of a company, crores; FUNDFORMAT.FIELDNAME names its columns.
CREATE TABLE FUNDFLOW (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL, -- Year-end period code YYYYMM
    CASHPROFIT DOUBLE PRECISION, -- Source of funds: cash profit
    INCEQTY    DOUBLE PRECISION, -- Source of funds: increase in equity
    INCOTHNET  DOUBLE PRECISION, -- Source of funds: increase in other net worth
    INCLOAN    DOUBLE PRECISION, -- Source of funds: increase in loan funds
    DECGBL     DOUBLE PRECISION, -- Source of funds: decrease in gross block
    DECINVEST  DOUBLE PRECISION, -- Source of funds: decrease in investments
    DECWCAP    DOUBLE PRECISION, -- Source of funds: decrease in working capital
    OTHSFUND   DOUBLE PRECISION, -- Source of funds: others
    CASHLOSS   DOUBLE PRECISION, -- Application of funds: cash loss
    DECOTHNET  DOUBLE PRECISION, -- Application of funds: decrease in net worth
    DECLOAN    DOUBLE PRECISION, -- Application of funds: decrease in loan funds
    INCGBL     DOUBLE PRECISION, -- Application of funds: increase in gross block
    INCINVEST  DOUBLE PRECISION, -- Application of funds: increase in investments
    INCWCAP    DOUBLE PRECISION, -- Application of funds: increase in working capital
    DIVIDEND   DOUBLE PRECISION, -- Application of funds: dividend
    OTHAFUND   DOUBLE PRECISION, -- Application of funds: others
    CONSTRAINT PK_FUNDFLOW PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as CASHFLOW. Annual consolidated cash-flow statement of a company, crores.
CREATE TABLE CONS_CASHFLOW (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    APBT DOUBLE PRECISION, ADEPN DOUBLE PRECISION, AINTINC DOUBLE PRECISION,
    ADIVINC DOUBLE PRECISION, APOSOA DOUBLE PRECISION, APOSOI DOUBLE PRECISION,
    APROV DOUBLE PRECISION, AFOREX DOUBLE PRECISION, AFLRCHRG DOUBLE PRECISION,
    AAOTHERS DOUBLE PRECISION, AADJUST DOUBLE PRECISION, AOPBWCC DOUBLE PRECISION,
    ADITAOR DOUBLE PRECISION, ADISTOCK DOUBLE PRECISION, ADITP DOUBLE PRECISION,
    ADILAA DOUBLE PRECISION, ADINVEST DOUBLE PRECISION, ANSOH DOUBLE PRECISION,
    ALSNOS DOUBLE PRECISION, ATBP DOUBLE PRECISION, ADIB DOUBLE PRECISION, ADID DOUBLE PRECISION,
    ABOTHERS DOUBLE PRECISION, AWCC DOUBLE PRECISION, ACGFUIO DOUBLE PRECISION,
    AINT DOUBLE PRECISION, ADTAXPD DOUBLE PRECISION, AADVTAX DOUBLE PRECISION,
    ACOTHERS DOUBLE PRECISION, ADIREXP DOUBLE PRECISION, ACFBXOI DOUBLE PRECISION,
    AXDEPN DOUBLE PRECISION, AXPREMLL DOUBLE PRECISION, AXPYTAX DOUBLE PRECISION,
    AXFOREX DOUBLE PRECISION, AXOTHERS DOUBLE PRECISION, AXTOT DOUBLE PRECISION,
    ANCFFOA DOUBLE PRECISION, BPOFA DOUBLE PRECISION, BSOFA DOUBLE PRECISION,
    BPINVTT DOUBLE PRECISION, BSINVTT DOUBLE PRECISION, BCWIP DOUBLE PRECISION,
    BCAPSUB DOUBLE PRECISION, BINVTINC DOUBLE PRECISION, BINTINC DOUBLE PRECISION,
    BDIVINC DOUBLE PRECISION, BINVISUB DOUBLE PRECISION, BLTOSUB DOUBLE PRECISION,
    BINVGRP DOUBLE PRECISION, BIOSOAOC DOUBLE PRECISION, BCOIICA DOUBLE PRECISION,
    BAOC DOUBLE PRECISION, BICD DOUBLE PRECISION, BOTHERS DOUBLE PRECISION,
    BNCUIIA DOUBLE PRECISION, CIOSISP DOUBLE PRECISION, CIOD DOUBLE PRECISION,
    CLTBORR DOUBLE PRECISION, CBNKBORR DOUBLE PRECISION, CSTBORR DOUBLE PRECISION,
    CDEPOSIT DOUBLE PRECISION, CSHARAPP DOUBLE PRECISION, CSHAPREF DOUBLE PRECISION,
    CCAPSUB DOUBLE PRECISION, CLFCB DOUBLE PRECISION, CROROD DOUBLE PRECISION,
    CRLTBORR DOUBLE PRECISION, CRSTBORR DOUBLE PRECISION, CRFLLIAB DOUBLE PRECISION,
    CDIVR DOUBLE PRECISION, CSHLTRES DOUBLE PRECISION, COTHERS DOUBLE PRECISION,
    CNCUIFA DOUBLE PRECISION, CNIDCACE DOUBLE PRECISION, AXVRS DOUBLE PRECISION,
    CCACEBEG DOUBLE PRECISION, CCACEEND DOUBLE PRECISION,
    CONSTRAINT PK_CONS_CASHFLOW PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as FINVIEW. Derived annual consolidated figures of a company.
CREATE TABLE CONSFINVIEW (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOM INTEGER,
    EQCAP DOUBLE PRECISION, NETWORTH DOUBLE PRECISION, CAPEMP DOUBLE PRECISION,
    GBL DOUBLE PRECISION, NETBLK DOUBLE PRECISION, WORKCAP DOUBLE PRECISION,
    INVESTMT DOUBLE PRECISION, TOTASSET DOUBLE PRECISION, STO DOUBLE PRECISION,
    NETSTO DOUBLE PRECISION, OTHERINC DOUBLE PRECISION, OUTPUTVAL DOUBLE PRECISION,
    COP DOUBLE PRECISION, SELLCOST DOUBLE PRECISION, PBIDT DOUBLE PRECISION,
    PBDT DOUBLE PRECISION, PBIT DOUBLE PRECISION, PBT DOUBLE PRECISION, PAT DOUBLE PRECISION,
    CP DOUBLE PRECISION, REVEARN DOUBLE PRECISION, REVEXPN DOUBLE PRECISION, EPS DOUBLE PRECISION,
    CEPS DOUBLE PRECISION, BVSHARE DOUBLE PRECISION, MCAP DOUBLE PRECISION, PATS DOUBLE PRECISION,
    ROG_NETWORTH DOUBLE PRECISION, ROG_CAPEMP DOUBLE PRECISION, ROG_GBL DOUBLE PRECISION,
    ROG_TOTASSET DOUBLE PRECISION, ROG_STO DOUBLE PRECISION, ROG_NETSTO DOUBLE PRECISION,
    ROG_COP DOUBLE PRECISION, ROG_PBIDT DOUBLE PRECISION, ROG_PBDT DOUBLE PRECISION,
    ROG_PBIT DOUBLE PRECISION, ROG_PBT DOUBLE PRECISION, ROG_PAT DOUBLE PRECISION,
    ROG_CP DOUBLE PRECISION, ROG_REVEARN DOUBLE PRECISION, ROG_REVEXPN DOUBLE PRECISION,
    ROG_MCAP DOUBLE PRECISION,
    CONSTRAINT PK_CONSFINVIEW PRIMARY KEY (CO_CODE, YRC)
);

-- Annual stand-alone segment figures of a company, crores; SEGMENT_DISP_FMT.FIELDNAME names its
-- columns; read in step with FINSEGCA, one row each per year.
CREATE TABLE FINSEG (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL, -- Year-end period code YYYYMM
    SEGTYPE  INTEGER NOT NULL, -- Segment kind: 1 product, 2 geographical, 3 mixed
    NOM      INTEGER,          -- Number of months of the year, shown as YRC + "(" + NOM + ")"
    STO      DOUBLE PRECISION, -- Total segment revenue before inter-segment revenue, crores
    ISR      DOUBLE PRECISION, -- Inter-segment revenue (less/add), crores
    NSTO     DOUBLE PRECISION, -- Net total segment revenue, crores
    PBIT     DOUBLE PRECISION, -- Total segment profit or loss before interest and tax, crores
    STOSEG1  VARCHAR(255),     -- Name of segment 1; the list of segments ends at the first empty name
    STOSEG2  VARCHAR(255),     -- Name of segment 2; the list of segments ends at the first empty name
    STOSEG3  VARCHAR(255),     -- Name of segment 3; the list of segments ends at the first empty name
    STOSEG4  VARCHAR(255),     -- Name of segment 4; the list of segments ends at the first empty name
    STOSEG5  VARCHAR(255),     -- Name of segment 5; the list of segments ends at the first empty name
    STOSEG6  VARCHAR(255),     -- Name of segment 6; the list of segments ends at the first empty name
    STOSEG7  VARCHAR(255),     -- Name of segment 7; the list of segments ends at the first empty name
    STOSEG8  VARCHAR(255),     -- Name of segment 8; the list of segments ends at the first empty name
    STOSEG9  VARCHAR(255),     -- Name of segment 9; the list of segments ends at the first empty name
    STOSEG10 VARCHAR(255),     -- Name of segment 10; the list of segments ends at the first empty name
    STO1     DOUBLE PRECISION, -- Revenue of segment 1, crores
    STO2     DOUBLE PRECISION, -- Revenue of segment 2, crores
    STO3     DOUBLE PRECISION, -- Revenue of segment 3, crores
    STO4     DOUBLE PRECISION, -- Revenue of segment 4, crores
    STO5     DOUBLE PRECISION, -- Revenue of segment 5, crores
    STO6     DOUBLE PRECISION, -- Revenue of segment 6, crores
    STO7     DOUBLE PRECISION, -- Revenue of segment 7, crores
    STO8     DOUBLE PRECISION, -- Revenue of segment 8, crores
    STO9     DOUBLE PRECISION, -- Revenue of segment 9, crores
    STO10    DOUBLE PRECISION, -- Revenue of segment 10, crores
    PBIT1    DOUBLE PRECISION, -- Profit before interest and tax of segment 1, crores (named PBT1 in SEGMENTRESULT)
    PBIT2    DOUBLE PRECISION, -- Profit before interest and tax of segment 2, crores (named PBT2 in SEGMENTRESULT)
    PBIT3    DOUBLE PRECISION, -- Profit before interest and tax of segment 3, crores (named PBT3 in SEGMENTRESULT)
    PBIT4    DOUBLE PRECISION, -- Profit before interest and tax of segment 4, crores (named PBT4 in SEGMENTRESULT)
    PBIT5    DOUBLE PRECISION, -- Profit before interest and tax of segment 5, crores (named PBT5 in SEGMENTRESULT)
    PBIT6    DOUBLE PRECISION, -- Profit before interest and tax of segment 6, crores (named PBT6 in SEGMENTRESULT)
    PBIT7    DOUBLE PRECISION, -- Profit before interest and tax of segment 7, crores (named PBT7 in SEGMENTRESULT)
    PBIT8    DOUBLE PRECISION, -- Profit before interest and tax of segment 8, crores (named PBT8 in SEGMENTRESULT)
    PBIT9    DOUBLE PRECISION, -- Profit before interest and tax of segment 9, crores (named PBT9 in SEGMENTRESULT)
    PBIT10   DOUBLE PRECISION, -- Profit before interest and tax of segment 10, crores (named PBT10 in SEGMENTRESULT)
    EOIE     DOUBLE PRECISION, -- Extraordinary income or expense, crores
    OTHEXP   DOUBLE PRECISION, -- Other unallocable expense, below 0, crores
    PLOINC   DOUBLE PRECISION, -- Other unallocable income, crores
    "INT"    DOUBLE PRECISION, -- Interest, crores; must be quoted in SQL
    NP       DOUBLE PRECISION, -- Net profit, crores
    CONSTRAINT PK_FINSEG PRIMARY KEY (CO_CODE, YRC, SEGTYPE)
);

-- Same columns as FINSEG. Annual consolidated segment figures, read in step with CONSEGCA.
CREATE TABLE CONSEG (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, SEGTYPE INTEGER NOT NULL, NOM INTEGER,
    STO DOUBLE PRECISION, ISR DOUBLE PRECISION, NSTO DOUBLE PRECISION, PBIT DOUBLE PRECISION,
    STOSEG1 VARCHAR(255), STOSEG2 VARCHAR(255), STOSEG3 VARCHAR(255), STOSEG4 VARCHAR(255),
    STOSEG5 VARCHAR(255), STOSEG6 VARCHAR(255), STOSEG7 VARCHAR(255), STOSEG8 VARCHAR(255),
    STOSEG9 VARCHAR(255), STOSEG10 VARCHAR(255), STO1 DOUBLE PRECISION, STO2 DOUBLE PRECISION,
    STO3 DOUBLE PRECISION, STO4 DOUBLE PRECISION, STO5 DOUBLE PRECISION, STO6 DOUBLE PRECISION,
    STO7 DOUBLE PRECISION, STO8 DOUBLE PRECISION, STO9 DOUBLE PRECISION, STO10 DOUBLE PRECISION,
    PBIT1 DOUBLE PRECISION, PBIT2 DOUBLE PRECISION, PBIT3 DOUBLE PRECISION,
    PBIT4 DOUBLE PRECISION, PBIT5 DOUBLE PRECISION, PBIT6 DOUBLE PRECISION,
    PBIT7 DOUBLE PRECISION, PBIT8 DOUBLE PRECISION, PBIT9 DOUBLE PRECISION,
    PBIT10 DOUBLE PRECISION, EOIE DOUBLE PRECISION, OTHEXP DOUBLE PRECISION,
    PLOINC DOUBLE PRECISION, "INT" DOUBLE PRECISION, NP DOUBLE PRECISION,
    CONSTRAINT PK_CONSEG PRIMARY KEY (CO_CODE, YRC, SEGTYPE)
);

-- One director of a company in one year's board list.
CREATE TABLE BOARDNEW (
    CO_CODE  INTEGER NOT NULL,
    "YEAR"   INTEGER NOT NULL,      -- Year of the board list, four digits; must be quoted in SQL
    DIR_NAME VARCHAR(255) NOT NULL, -- Director's name
    DIR_DESG VARCHAR(255),          -- Designation; also a sort key
    DIR_REM  VARCHAR(60),           -- Remuneration as text; converted to the chosen currency when it reads as a number
    CONSTRAINT PK_BOARDNEW PRIMARY KEY (CO_CODE, "YEAR", DIR_NAME)
);

-- Latest ten annual period codes of a company, newest first; the period table of AG and the
-- other annual tables; rows must agree with AG.YRC.
CREATE TABLE LATFIN (
    CO_CODE INTEGER NOT NULL,
    LATEST  INTEGER,          -- Latest annual period code YYYYMM
    LATEST1 INTEGER,          -- Annual period 1 before the latest; null when the company has fewer
    LATEST2 INTEGER,          -- Annual period 2 before the latest; null when the company has fewer
    LATEST3 INTEGER,          -- Annual period 3 before the latest; null when the company has fewer
    LATEST4 INTEGER,          -- Annual period 4 before the latest; null when the company has fewer
    LATEST5 INTEGER,          -- Annual period 5 before the latest; null when the company has fewer
    LATEST6 INTEGER,          -- Annual period 6 before the latest; null when the company has fewer
    LATEST7 INTEGER,          -- Annual period 7 before the latest; null when the company has fewer
    LATEST8 INTEGER,          -- Annual period 8 before the latest; null when the company has fewer
    LATEST9 INTEGER,          -- Annual period 9 before the latest; null when the company has fewer
    CONSTRAINT PK_LATFIN PRIMARY KEY (CO_CODE)
);

-- Same columns as LATFIN. Latest board years of a company as four-digit numbers, equal to
-- BOARDNEW."YEAR".
CREATE TABLE LATBOARD (
    CO_CODE INTEGER NOT NULL, LATEST INTEGER, LATEST1 INTEGER, LATEST2 INTEGER, LATEST3 INTEGER,
    LATEST4 INTEGER, LATEST5 INTEGER, LATEST6 INTEGER, LATEST7 INTEGER, LATEST8 INTEGER,
    LATEST9 INTEGER,
    CONSTRAINT PK_LATBOARD PRIMARY KEY (CO_CODE)
);
