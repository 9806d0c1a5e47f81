-- Quarterly, half-yearly and yearly results. Money is in crores, per-share values in rupees.

-- Latest ten quarters of a company, newest first. Joined with the results tables unqualified: no
-- column NOM here.
CREATE TABLE LATQT (
    CO_CODE INTEGER NOT NULL,
    LATEST  INTEGER,          -- Latest quarter, YYYYMM; SQL computes LATEST-100, -200, -300
    LATEST1 INTEGER,          -- Second latest quarter, YYYYMM; NULL = none
    LATEST2 INTEGER,          -- Third latest quarter, YYYYMM; NULL = none
    LATEST3 INTEGER,          -- Fourth latest quarter, YYYYMM; NULL = none
    LATEST4 INTEGER,          -- Fifth latest quarter, YYYYMM; NULL = none
    LATEST5 INTEGER,          -- Sixth latest quarter, YYYYMM; NULL = none
    LATEST6 INTEGER,          -- Seventh latest quarter, YYYYMM; NULL = none
    LATEST7 INTEGER,          -- Eighth latest quarter, YYYYMM; NULL = none
    LATEST8 INTEGER,          -- Ninth latest quarter, YYYYMM; NULL = none
    LATEST9 INTEGER,          -- Tenth latest quarter, YYYYMM; NULL = none
    CONSTRAINT PK_LATQT PRIMARY KEY (CO_CODE)
);

-- Same columns as LATQT. Half-year periods, codes of HY1_2.YRC.
CREATE TABLE LATHY1_2 (
    CO_CODE INTEGER NOT NULL, LATEST INTEGER, LATEST1 INTEGER, LATEST2 INTEGER, LATEST3 INTEGER,
    LATEST4 INTEGER, LATEST5 INTEGER, LATEST6 INTEGER, LATEST7 INTEGER, LATEST8 INTEGER,
    LATEST9 INTEGER,
    CONSTRAINT PK_LATHY1_2 PRIMARY KEY (CO_CODE)
);

-- Same columns as LATQT. Full-year periods, codes of HY3.YRC.
CREATE TABLE LATHY3 (
    CO_CODE INTEGER NOT NULL, LATEST INTEGER, LATEST1 INTEGER, LATEST2 INTEGER, LATEST3 INTEGER,
    LATEST4 INTEGER, LATEST5 INTEGER, LATEST6 INTEGER, LATEST7 INTEGER, LATEST8 INTEGER,
    LATEST9 INTEGER,
    CONSTRAINT PK_LATHY3 PRIMARY KEY (CO_CODE)
);

-- Pre-computed latest results of one company. Column = period LQ, PQ, LFH, PFH, LFY, PFY + item.
CREATE TABLE LATRES (
    CO_CODE   INTEGER NOT NULL,
    LQYRC     INTEGER,          -- Period code YYYYMM of the latest quarter; 0 or NULL = absent
    PQYRC     INTEGER,          -- Period code YYYYMM of the same quarter a year earlier; 0 or NULL = absent
    LFHYRC    INTEGER,          -- Period code YYYYMM of the latest half year; 0 or NULL = absent
    PFHYRC    INTEGER,          -- Period code YYYYMM of the previous half year; 0 or NULL = absent
    LFYYRC    INTEGER,          -- Period code YYYYMM of the latest year; 0 or NULL = absent
    PFYYRC    INTEGER,          -- Period code YYYYMM of the previous year; 0 or NULL = absent
    LFHNOM    INTEGER,          -- Number of months of the latest half year
    PFHNOM    INTEGER,          -- Number of months of the previous half year
    LFYNOM    INTEGER,          -- Number of months of the latest year
    PFYNOM    INTEGER,          -- Number of months of the previous year
    LQSTO     DOUBLE PRECISION, -- Sales of the latest quarter, crores
    LQOINC    DOUBLE PRECISION, -- Other operating income of the latest quarter, crores
    LQOP      DOUBLE PRECISION, -- Operating profit of the latest quarter, crores
    LQINT     DOUBLE PRECISION, -- Interest of the latest quarter, crores
    LQGP      DOUBLE PRECISION, -- Gross profit of the latest quarter, crores
    LQDEPN    DOUBLE PRECISION, -- Depreciation of the latest quarter, crores
    LQPBT     DOUBLE PRECISION, -- Profit before tax of the latest quarter, crores
    LQTAX     DOUBLE PRECISION, -- Tax of the latest quarter, crores
    LQDEFTAX  DOUBLE PRECISION, -- Deferred tax of the latest quarter, crores
    LQNP      DOUBLE PRECISION, -- Net profit of the latest quarter, crores
    PQSTO     DOUBLE PRECISION, -- Sales of the same quarter a year earlier, crores
    PQOINC    DOUBLE PRECISION, -- Other operating income of the same quarter a year earlier, crores
    PQOP      DOUBLE PRECISION, -- Operating profit of the same quarter a year earlier, crores
    PQINT     DOUBLE PRECISION, -- Interest of the same quarter a year earlier, crores
    PQGP      DOUBLE PRECISION, -- Gross profit of the same quarter a year earlier, crores
    PQDEPN    DOUBLE PRECISION, -- Depreciation of the same quarter a year earlier, crores
    PQPBT     DOUBLE PRECISION, -- Profit before tax of the same quarter a year earlier, crores
    PQTAX     DOUBLE PRECISION, -- Tax of the same quarter a year earlier, crores
    PQDEFTAX  DOUBLE PRECISION, -- Deferred tax of the same quarter a year earlier, crores
    PQNP      DOUBLE PRECISION, -- Net profit of the same quarter a year earlier, crores
    LFHSTO    DOUBLE PRECISION, -- Sales of the latest half year, crores
    LFHOINC   DOUBLE PRECISION, -- Other operating income of the latest half year, crores
    LFHOP     DOUBLE PRECISION, -- Operating profit of the latest half year, crores
    LFHINT    DOUBLE PRECISION, -- Interest of the latest half year, crores
    LFHGP     DOUBLE PRECISION, -- Gross profit of the latest half year, crores
    LFHDEPN   DOUBLE PRECISION, -- Depreciation of the latest half year, crores
    LFHPBT    DOUBLE PRECISION, -- Profit before tax of the latest half year, crores
    LFHTAX    DOUBLE PRECISION, -- Tax of the latest half year, crores
    LFHDEFTAX DOUBLE PRECISION, -- Deferred tax of the latest half year, crores
    LFHNP     DOUBLE PRECISION, -- Net profit of the latest half year, crores
    PFHSTO    DOUBLE PRECISION, -- Sales of the previous half year, crores
    PFHOINC   DOUBLE PRECISION, -- Other operating income of the previous half year, crores
    PFHOP     DOUBLE PRECISION, -- Operating profit of the previous half year, crores
    PFHINT    DOUBLE PRECISION, -- Interest of the previous half year, crores
    PFHGP     DOUBLE PRECISION, -- Gross profit of the previous half year, crores
    PFHDEPN   DOUBLE PRECISION, -- Depreciation of the previous half year, crores
    PFHPBT    DOUBLE PRECISION, -- Profit before tax of the previous half year, crores
    PFHTAX    DOUBLE PRECISION, -- Tax of the previous half year, crores
    PFHDEFTAX DOUBLE PRECISION, -- Deferred tax of the previous half year, crores
    PFHNP     DOUBLE PRECISION, -- Net profit of the previous half year, crores
    LFYSTO    DOUBLE PRECISION, -- Sales of the latest year, crores
    LFYOINC   DOUBLE PRECISION, -- Other operating income of the latest year, crores
    LFYOP     DOUBLE PRECISION, -- Operating profit of the latest year, crores
    LFYINT    DOUBLE PRECISION, -- Interest of the latest year, crores
    LFYGP     DOUBLE PRECISION, -- Gross profit of the latest year, crores
    LFYDEPN   DOUBLE PRECISION, -- Depreciation of the latest year, crores
    LFYPBT    DOUBLE PRECISION, -- Profit before tax of the latest year, crores
    LFYTAX    DOUBLE PRECISION, -- Tax of the latest year, crores
    LFYDEFTAX DOUBLE PRECISION, -- Deferred tax of the latest year, crores
    LFYNP     DOUBLE PRECISION, -- Net profit of the latest year, crores
    PFYSTO    DOUBLE PRECISION, -- Sales of the previous year, crores
    PFYOINC   DOUBLE PRECISION, -- Other operating income of the previous year, crores
    PFYOP     DOUBLE PRECISION, -- Operating profit of the previous year, crores
    PFYINT    DOUBLE PRECISION, -- Interest of the previous year, crores
    PFYGP     DOUBLE PRECISION, -- Gross profit of the previous year, crores
    PFYDEPN   DOUBLE PRECISION, -- Depreciation of the previous year, crores
    PFYPBT    DOUBLE PRECISION, -- Profit before tax of the previous year, crores
    PFYTAX    DOUBLE PRECISION, -- Tax of the previous year, crores
    PFYDEFTAX DOUBLE PRECISION, -- Deferred tax of the previous year, crores
    PFYNP     DOUBLE PRECISION, -- Net profit of the previous year, crores
    CONSTRAINT PK_LATRES PRIMARY KEY (CO_CODE)
);

-- Same columns as CONQUARTERLY. Consolidated full-year results.
CREATE TABLE CONHY3 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOOFMONTHS INTEGER,
    NOM INTEGER, GROSS_STO DOUBLE PRECISION, EXCIS_DUTY DOUBLE PRECISION, STO DOUBLE PRECISION,
    OINC DOUBLE PRECISION, TOTINC DOUBLE PRECISION, TOTEXP DOUBLE PRECISION, OP DOUBLE PRECISION,
    "INT" DOUBLE PRECISION, GP DOUBLE PRECISION, DEPN DOUBLE PRECISION, TAX DOUBLE PRECISION,
    FRBENTAX DOUBLE PRECISION, DEFTAX DOUBLE PRECISION, NP DOUBLE PRECISION,
    PYADJ DOUBLE PRECISION, EPS DOUBLE PRECISION, BV DOUBLE PRECISION, DIV DOUBLE PRECISION,
    EQC DOUBLE PRECISION, RES DOUBLE PRECISION, FV DOUBLE PRECISION, ANPHNS DOUBLE PRECISION,
    ANPHNP DOUBLE PRECISION, RMC DOUBLE PRECISION, STOCK_ADJ DOUBLE PRECISION,
    PURTRGDS DOUBLE PRECISION, EMC DOUBLE PRECISION, POWER_FUEL DOUBLE PRECISION,
    SAC DOUBLE PRECISION, PROVNOFF DOUBLE PRECISION, IMPARMENT DOUBLE PRECISION,
    OTH_EXP DOUBLE PRECISION, CAPADEQ DOUBLE PRECISION, EXSA DOUBLE PRECISION,
    EXSI DOUBLE PRECISION, EXFOREX DOUBLE PRECISION, VRSADJ DOUBLE PRECISION,
    MININT2 DOUBLE PRECISION, NPAMI DOUBLE PRECISION, NPHYL DOUBLE PRECISION,
    PYADJHYL DOUBLE PRECISION, DEPNHYL DOUBLE PRECISION, NOTES BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_CONHY3 PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as CONQUARTERLY. Reported consolidated half years, full years and nine months.
CREATE TABLE CONHYREPORTED (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOOFMONTHS INTEGER NOT NULL,
    NOM INTEGER, GROSS_STO DOUBLE PRECISION, EXCIS_DUTY DOUBLE PRECISION, STO DOUBLE PRECISION,
    OINC DOUBLE PRECISION, TOTINC DOUBLE PRECISION, TOTEXP DOUBLE PRECISION, OP DOUBLE PRECISION,
    "INT" DOUBLE PRECISION, GP DOUBLE PRECISION, DEPN DOUBLE PRECISION, TAX DOUBLE PRECISION,
    FRBENTAX DOUBLE PRECISION, DEFTAX DOUBLE PRECISION, NP DOUBLE PRECISION,
    PYADJ DOUBLE PRECISION, EPS DOUBLE PRECISION, BV DOUBLE PRECISION, DIV DOUBLE PRECISION,
    EQC DOUBLE PRECISION, RES DOUBLE PRECISION, FV DOUBLE PRECISION, ANPHNS DOUBLE PRECISION,
    ANPHNP DOUBLE PRECISION, RMC DOUBLE PRECISION, STOCK_ADJ DOUBLE PRECISION,
    PURTRGDS DOUBLE PRECISION, EMC DOUBLE PRECISION, POWER_FUEL DOUBLE PRECISION,
    SAC DOUBLE PRECISION, PROVNOFF DOUBLE PRECISION, IMPARMENT DOUBLE PRECISION,
    OTH_EXP DOUBLE PRECISION, CAPADEQ DOUBLE PRECISION, EXSA DOUBLE PRECISION,
    EXSI DOUBLE PRECISION, EXFOREX DOUBLE PRECISION, VRSADJ DOUBLE PRECISION,
    MININT2 DOUBLE PRECISION, NPAMI DOUBLE PRECISION, NPHYL DOUBLE PRECISION,
    PYADJHYL DOUBLE PRECISION, DEPNHYL DOUBLE PRECISION, NOTES BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_CONHYREPORTED PRIMARY KEY (CO_CODE, YRC, NOOFMONTHS)
);

-- Reported segment results of a company for one period, result kind and segment kind, with up to
-- ten named segments.
CREATE TABLE SEGMENTRESULT (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL, -- Period code YYYYMM; SQL computes YRC-100
    RTYPE      CHAR(1) NOT NULL, -- Result kind: 'Q' quarter, 'H' half year, 'F' full year, '9' nine months
    SEGTYPE    INTEGER NOT NULL, -- Segment kind: 1 product, 2 geographical, 3 mixed
    NOOFMONTHS INTEGER,          -- Quarter number 1 to 6 for 'Q'; otherwise 1 first half, 2 second half, 3 full year, 5 nine months
    STO        DOUBLE PRECISION, -- Total segment sales, crores
    ISR        DOUBLE PRECISION, -- Inter-segment revenue, crores
    NSTO       DOUBLE PRECISION, -- Net segment revenue, crores
    PBT        DOUBLE PRECISION, -- Total segment result (profit before interest and tax), crores
    OTHEXP     DOUBLE PRECISION, -- Unallocated expenses, crores
    CAPEMP     DOUBLE PRECISION, -- Total capital employed, crores
    STOSEG1    VARCHAR(255),     -- Name of sales segment 1; filled from 1 without gaps, empty = end of the list
    STOSEG2    VARCHAR(255),     -- Name of sales segment 2; filled from 1 without gaps, empty = end of the list
    STOSEG3    VARCHAR(255),     -- Name of sales segment 3; filled from 1 without gaps, empty = end of the list
    STOSEG4    VARCHAR(255),     -- Name of sales segment 4; filled from 1 without gaps, empty = end of the list
    STOSEG5    VARCHAR(255),     -- Name of sales segment 5; filled from 1 without gaps, empty = end of the list
    STOSEG6    VARCHAR(255),     -- Name of sales segment 6; filled from 1 without gaps, empty = end of the list
    STOSEG7    VARCHAR(255),     -- Name of sales segment 7; filled from 1 without gaps, empty = end of the list
    STOSEG8    VARCHAR(255),     -- Name of sales segment 8; filled from 1 without gaps, empty = end of the list
    STOSEG9    VARCHAR(255),     -- Name of sales segment 9; filled from 1 without gaps, empty = end of the list
    STOSEG10   VARCHAR(255),     -- Name of sales segment 10; filled from 1 without gaps, empty = end of the list
    STO1       DOUBLE PRECISION, -- Sales of sales segment 1, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO2       DOUBLE PRECISION, -- Sales of sales segment 2, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO3       DOUBLE PRECISION, -- Sales of sales segment 3, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO4       DOUBLE PRECISION, -- Sales of sales segment 4, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO5       DOUBLE PRECISION, -- Sales of sales segment 5, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO6       DOUBLE PRECISION, -- Sales of sales segment 6, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO7       DOUBLE PRECISION, -- Sales of sales segment 7, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO8       DOUBLE PRECISION, -- Sales of sales segment 8, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO9       DOUBLE PRECISION, -- Sales of sales segment 9, crores; 0, not NULL, when there is none (SQL adds all ten)
    STO10      DOUBLE PRECISION, -- Sales of sales segment 10, crores; 0, not NULL, when there is none (SQL adds all ten)
    PBTSEG1    VARCHAR(255),     -- Name of result segment 1; filled from 1 without gaps, empty = end of the list
    PBTSEG2    VARCHAR(255),     -- Name of result segment 2; filled from 1 without gaps, empty = end of the list
    PBTSEG3    VARCHAR(255),     -- Name of result segment 3; filled from 1 without gaps, empty = end of the list
    PBTSEG4    VARCHAR(255),     -- Name of result segment 4; filled from 1 without gaps, empty = end of the list
    PBTSEG5    VARCHAR(255),     -- Name of result segment 5; filled from 1 without gaps, empty = end of the list
    PBTSEG6    VARCHAR(255),     -- Name of result segment 6; filled from 1 without gaps, empty = end of the list
    PBTSEG7    VARCHAR(255),     -- Name of result segment 7; filled from 1 without gaps, empty = end of the list
    PBTSEG8    VARCHAR(255),     -- Name of result segment 8; filled from 1 without gaps, empty = end of the list
    PBTSEG9    VARCHAR(255),     -- Name of result segment 9; filled from 1 without gaps, empty = end of the list
    PBTSEG10   VARCHAR(255),     -- Name of result segment 10; filled from 1 without gaps, empty = end of the list
    PBT1       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 1, crores
    PBT2       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 2, crores
    PBT3       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 3, crores
    PBT4       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 4, crores
    PBT5       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 5, crores
    PBT6       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 6, crores
    PBT7       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 7, crores
    PBT8       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 8, crores
    PBT9       DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 9, crores
    PBT10      DOUBLE PRECISION, -- Result (profit before interest and tax) of result segment 10, crores
    CAPSEG1    VARCHAR(255),     -- Name of capital-employed segment 1; filled from 1 without gaps, empty = end of the list
    CAPSEG2    VARCHAR(255),     -- Name of capital-employed segment 2; filled from 1 without gaps, empty = end of the list
    CAPSEG3    VARCHAR(255),     -- Name of capital-employed segment 3; filled from 1 without gaps, empty = end of the list
    CAPSEG4    VARCHAR(255),     -- Name of capital-employed segment 4; filled from 1 without gaps, empty = end of the list
    CAPSEG5    VARCHAR(255),     -- Name of capital-employed segment 5; filled from 1 without gaps, empty = end of the list
    CAPSEG6    VARCHAR(255),     -- Name of capital-employed segment 6; filled from 1 without gaps, empty = end of the list
    CAPSEG7    VARCHAR(255),     -- Name of capital-employed segment 7; filled from 1 without gaps, empty = end of the list
    CAPSEG8    VARCHAR(255),     -- Name of capital-employed segment 8; filled from 1 without gaps, empty = end of the list
    CAPSEG9    VARCHAR(255),     -- Name of capital-employed segment 9; filled from 1 without gaps, empty = end of the list
    CAPSEG10   VARCHAR(255),     -- Name of capital-employed segment 10; filled from 1 without gaps, empty = end of the list
    CAP1       DOUBLE PRECISION, -- Capital employed of capital-employed segment 1, crores
    CAP2       DOUBLE PRECISION, -- Capital employed of capital-employed segment 2, crores
    CAP3       DOUBLE PRECISION, -- Capital employed of capital-employed segment 3, crores
    CAP4       DOUBLE PRECISION, -- Capital employed of capital-employed segment 4, crores
    CAP5       DOUBLE PRECISION, -- Capital employed of capital-employed segment 5, crores
    CAP6       DOUBLE PRECISION, -- Capital employed of capital-employed segment 6, crores
    CAP7       DOUBLE PRECISION, -- Capital employed of capital-employed segment 7, crores
    CAP8       DOUBLE PRECISION, -- Capital employed of capital-employed segment 8, crores
    CAP9       DOUBLE PRECISION, -- Capital employed of capital-employed segment 9, crores
    CAP10      DOUBLE PRECISION, -- Capital employed of capital-employed segment 10, crores
    CONSTRAINT PK_SEGMENTRESULT PRIMARY KEY (CO_CODE, YRC, RTYPE, SEGTYPE)
);

-- Same columns as SEGMENTRESULT. Consolidated figures.
CREATE TABLE CONSEGMENTRESULT (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, RTYPE CHAR(1) NOT NULL,
    SEGTYPE INTEGER NOT NULL, NOOFMONTHS INTEGER, STO DOUBLE PRECISION, ISR DOUBLE PRECISION,
    NSTO DOUBLE PRECISION, PBT DOUBLE PRECISION, OTHEXP DOUBLE PRECISION, CAPEMP DOUBLE PRECISION,
    STOSEG1 VARCHAR(255), STOSEG2 VARCHAR(255), STOSEG3 VARCHAR(255), STOSEG4 VARCHAR(255),
    STOSEG5 VARCHAR(255), STOSEG6 VARCHAR(255), STOSEG7 VARCHAR(255), STOSEG8 VARCHAR(255),
    STOSEG9 VARCHAR(255), STOSEG10 VARCHAR(255), STO1 DOUBLE PRECISION, STO2 DOUBLE PRECISION,
    STO3 DOUBLE PRECISION, STO4 DOUBLE PRECISION, STO5 DOUBLE PRECISION, STO6 DOUBLE PRECISION,
    STO7 DOUBLE PRECISION, STO8 DOUBLE PRECISION, STO9 DOUBLE PRECISION, STO10 DOUBLE PRECISION,
    PBTSEG1 VARCHAR(255), PBTSEG2 VARCHAR(255), PBTSEG3 VARCHAR(255), PBTSEG4 VARCHAR(255),
    PBTSEG5 VARCHAR(255), PBTSEG6 VARCHAR(255), PBTSEG7 VARCHAR(255), PBTSEG8 VARCHAR(255),
    PBTSEG9 VARCHAR(255), PBTSEG10 VARCHAR(255), PBT1 DOUBLE PRECISION, PBT2 DOUBLE PRECISION,
    PBT3 DOUBLE PRECISION, PBT4 DOUBLE PRECISION, PBT5 DOUBLE PRECISION, PBT6 DOUBLE PRECISION,
    PBT7 DOUBLE PRECISION, PBT8 DOUBLE PRECISION, PBT9 DOUBLE PRECISION, PBT10 DOUBLE PRECISION,
    CAPSEG1 VARCHAR(255), CAPSEG2 VARCHAR(255), CAPSEG3 VARCHAR(255), CAPSEG4 VARCHAR(255),
    CAPSEG5 VARCHAR(255), CAPSEG6 VARCHAR(255), CAPSEG7 VARCHAR(255), CAPSEG8 VARCHAR(255),
    CAPSEG9 VARCHAR(255), CAPSEG10 VARCHAR(255), CAP1 DOUBLE PRECISION, CAP2 DOUBLE PRECISION,
    CAP3 DOUBLE PRECISION, CAP4 DOUBLE PRECISION, CAP5 DOUBLE PRECISION, CAP6 DOUBLE PRECISION,
    CAP7 DOUBLE PRECISION, CAP8 DOUBLE PRECISION, CAP9 DOUBLE PRECISION, CAP10 DOUBLE PRECISION,
    CONSTRAINT PK_CONSEGMENTRESULT PRIMARY KEY (CO_CODE, YRC, RTYPE, SEGTYPE)
);

-- Stand-alone quarterly results of a company, crores, per-share values in rupees. Must NOT have
-- columns FACTOR, MCAP, LATEQC or FV, which formulas read unqualified from joined tables.
CREATE TABLE QUARTERLY (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL,   -- Quarter-end period code YYYYMM, month 03, 06, 09 or 12; YRC-100 is the same quarter a year earlier
    "YEAR"     INTEGER,            -- Financial year, four digits; must be quoted in SQL
    NOOFMONTHS INTEGER,            -- Quarter number 1 to 6, captioned "1st Qtr" to "6th Qtr"; not a count of months
    NOM        INTEGER,            -- Number of months of the period; annualised = figure / NOM * 12
    GROSS_STO  DOUBLE PRECISION,   -- Gross sales, crores
    EXCIS_DUTY DOUBLE PRECISION,   -- Excise duty, crores
    STOHYL     DOUBLE PRECISION,   -- Net sales, crores
    OINCHYL    DOUBLE PRECISION,   -- Other income, crores
    TOTINCHYL  DOUBLE PRECISION,   -- Total income, crores
    TOTEXPHYL  DOUBLE PRECISION,   -- Total expenditure, crores
    OPHYL      DOUBLE PRECISION,   -- Operating profit (PBIDT), crores; layout text "(ophyl-depnhyl)" is compared exactly
    INTHYL     DOUBLE PRECISION,   -- Interest, crores
    GPHYL      DOUBLE PRECISION,   -- Gross profit (PBDT), crores; layout text "(gphyl-inthyl)" is compared exactly
    DEPNHYL    DOUBLE PRECISION,   -- Depreciation, crores
    TAXHYL     DOUBLE PRECISION,   -- Tax, crores
    FRBENTAX   DOUBLE PRECISION,   -- Fringe-benefit tax, crores
    DEFTAX     DOUBLE PRECISION,   -- Deferred tax, crores
    NPHYL      DOUBLE PRECISION,   -- Reported net profit, crores; layout text "nphyl" is compared exactly
    PYADJHYL   DOUBLE PRECISION,   -- Prior-year adjustments and extraordinary items, crores
    EPSHYL     DOUBLE PRECISION,   -- Reported EPS, rupees; layouts use the formula epshyl/factor with HILOW.FACTOR
    EPSQCM     DOUBLE PRECISION,   -- Calculated EPS, rupees; layouts use epsqcm/factor
    EPSACM     DOUBLE PRECISION,   -- Calculated annualised EPS, rupees; layouts use epsacm/factor
    BVHYL      DOUBLE PRECISION,   -- Book value per share, rupees
    DIVHYL     DOUBLE PRECISION,   -- Dividend, per cent
    EQCHYL     DOUBLE PRECISION,   -- Equity capital, crores
    RESHYL     DOUBLE PRECISION,   -- Reserves and surplus, crores
    FVHYL      DOUBLE PRECISION,   -- Face value per share, rupees; share count = NPHYL / (EPSHYL * FVHYL) * 100
    ANPHNS     DOUBLE PRECISION,   -- Non-promoter holding, number of shares; template cells show it without decimals
    ANPHNP     DOUBLE PRECISION,   -- Non-promoter holding, per cent
    RMC        DOUBLE PRECISION,   -- Raw-material cost, crores
    STOCK_ADJ  DOUBLE PRECISION,   -- Stock adjustment, crores; value of production = STOHYL + STOCK_ADJ
    PURTRGDS   DOUBLE PRECISION,   -- Purchase of traded goods, crores
    EMC        DOUBLE PRECISION,   -- Employee cost, crores
    POWER_FUEL DOUBLE PRECISION,   -- Power and fuel cost, crores
    SAC        DOUBLE PRECISION,   -- Selling and administration cost, crores
    PROVNOFF   DOUBLE PRECISION,   -- Provisions and write-offs, crores
    IMPARMENT  DOUBLE PRECISION,   -- Impairment, crores; the name is spelled so
    OTH_EXP    DOUBLE PRECISION,   -- Other expenses, crores
    CAPADEQ    DOUBLE PRECISION,   -- Capital adequacy ratio of banks, per cent
    EXSAHYL    DOUBLE PRECISION,   -- Exceptional item: sale of assets, crores
    EXSIHYL    DOUBLE PRECISION,   -- Exceptional item: sale of investments, crores
    EXFOREXHYL DOUBLE PRECISION,   -- Exceptional item: foreign exchange, crores
    VRSADJHYL  DOUBLE PRECISION,   -- Exceptional item: voluntary-retirement adjustment, crores
    NOTES      BLOB SUB_TYPE TEXT, -- Notes to the result; blank shows "No Data"
    CONSTRAINT PK_QUARTERLY PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as QUARTERLY. Reported results of longer periods: NOOFMONTHS 1 first half, 2
-- second half, 3 full year, 5 nine months; "YEAR" has four digits.
CREATE TABLE HYREPORTED (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOOFMONTHS INTEGER NOT NULL,
    NOM INTEGER, GROSS_STO DOUBLE PRECISION, EXCIS_DUTY DOUBLE PRECISION, STOHYL DOUBLE PRECISION,
    OINCHYL DOUBLE PRECISION, TOTINCHYL DOUBLE PRECISION, TOTEXPHYL DOUBLE PRECISION,
    OPHYL DOUBLE PRECISION, INTHYL DOUBLE PRECISION, GPHYL DOUBLE PRECISION,
    DEPNHYL DOUBLE PRECISION, TAXHYL DOUBLE PRECISION, FRBENTAX DOUBLE PRECISION,
    DEFTAX DOUBLE PRECISION, NPHYL DOUBLE PRECISION, PYADJHYL DOUBLE PRECISION,
    EPSHYL DOUBLE PRECISION, EPSQCM DOUBLE PRECISION, EPSACM DOUBLE PRECISION,
    BVHYL DOUBLE PRECISION, DIVHYL DOUBLE PRECISION, EQCHYL DOUBLE PRECISION,
    RESHYL DOUBLE PRECISION, FVHYL DOUBLE PRECISION, ANPHNS DOUBLE PRECISION,
    ANPHNP DOUBLE PRECISION, RMC DOUBLE PRECISION, STOCK_ADJ DOUBLE PRECISION,
    PURTRGDS DOUBLE PRECISION, EMC DOUBLE PRECISION, POWER_FUEL DOUBLE PRECISION,
    SAC DOUBLE PRECISION, PROVNOFF DOUBLE PRECISION, IMPARMENT DOUBLE PRECISION,
    OTH_EXP DOUBLE PRECISION, CAPADEQ DOUBLE PRECISION, EXSAHYL DOUBLE PRECISION,
    EXSIHYL DOUBLE PRECISION, EXFOREXHYL DOUBLE PRECISION, VRSADJHYL DOUBLE PRECISION,
    NOTES BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_HYREPORTED PRIMARY KEY (CO_CODE, YRC, NOOFMONTHS)
);

-- Same columns as QUARTERLY. Full-year results: NOOFMONTHS always 3, NOM the real number of
-- months (12, 15). Joined with HILOW and AG on YRC; must NOT have FACTOR.
CREATE TABLE HY3 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOOFMONTHS INTEGER,
    NOM INTEGER, GROSS_STO DOUBLE PRECISION, EXCIS_DUTY DOUBLE PRECISION, STOHYL DOUBLE PRECISION,
    OINCHYL DOUBLE PRECISION, TOTINCHYL DOUBLE PRECISION, TOTEXPHYL DOUBLE PRECISION,
    OPHYL DOUBLE PRECISION, INTHYL DOUBLE PRECISION, GPHYL DOUBLE PRECISION,
    DEPNHYL DOUBLE PRECISION, TAXHYL DOUBLE PRECISION, FRBENTAX DOUBLE PRECISION,
    DEFTAX DOUBLE PRECISION, NPHYL DOUBLE PRECISION, PYADJHYL DOUBLE PRECISION,
    EPSHYL DOUBLE PRECISION, EPSQCM DOUBLE PRECISION, EPSACM DOUBLE PRECISION,
    BVHYL DOUBLE PRECISION, DIVHYL DOUBLE PRECISION, EQCHYL DOUBLE PRECISION,
    RESHYL DOUBLE PRECISION, FVHYL DOUBLE PRECISION, ANPHNS DOUBLE PRECISION,
    ANPHNP DOUBLE PRECISION, RMC DOUBLE PRECISION, STOCK_ADJ DOUBLE PRECISION,
    PURTRGDS DOUBLE PRECISION, EMC DOUBLE PRECISION, POWER_FUEL DOUBLE PRECISION,
    SAC DOUBLE PRECISION, PROVNOFF DOUBLE PRECISION, IMPARMENT DOUBLE PRECISION,
    OTH_EXP DOUBLE PRECISION, CAPADEQ DOUBLE PRECISION, EXSAHYL DOUBLE PRECISION,
    EXSIHYL DOUBLE PRECISION, EXFOREXHYL DOUBLE PRECISION, VRSADJHYL DOUBLE PRECISION,
    NOTES BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_HY3 PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as QUARTERLY. Half-yearly results: NOOFMONTHS 1 first half, 2 second half, NOM 6.
-- Used by group aggregates and the screener (alias HY_HALF_YEARLY).
CREATE TABLE HY1_2 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOOFMONTHS INTEGER,
    NOM INTEGER, GROSS_STO DOUBLE PRECISION, EXCIS_DUTY DOUBLE PRECISION, STOHYL DOUBLE PRECISION,
    OINCHYL DOUBLE PRECISION, TOTINCHYL DOUBLE PRECISION, TOTEXPHYL DOUBLE PRECISION,
    OPHYL DOUBLE PRECISION, INTHYL DOUBLE PRECISION, GPHYL DOUBLE PRECISION,
    DEPNHYL DOUBLE PRECISION, TAXHYL DOUBLE PRECISION, FRBENTAX DOUBLE PRECISION,
    DEFTAX DOUBLE PRECISION, NPHYL DOUBLE PRECISION, PYADJHYL DOUBLE PRECISION,
    EPSHYL DOUBLE PRECISION, EPSQCM DOUBLE PRECISION, EPSACM DOUBLE PRECISION,
    BVHYL DOUBLE PRECISION, DIVHYL DOUBLE PRECISION, EQCHYL DOUBLE PRECISION,
    RESHYL DOUBLE PRECISION, FVHYL DOUBLE PRECISION, ANPHNS DOUBLE PRECISION,
    ANPHNP DOUBLE PRECISION, RMC DOUBLE PRECISION, STOCK_ADJ DOUBLE PRECISION,
    PURTRGDS DOUBLE PRECISION, EMC DOUBLE PRECISION, POWER_FUEL DOUBLE PRECISION,
    SAC DOUBLE PRECISION, PROVNOFF DOUBLE PRECISION, IMPARMENT DOUBLE PRECISION,
    OTH_EXP DOUBLE PRECISION, CAPADEQ DOUBLE PRECISION, EXSAHYL DOUBLE PRECISION,
    EXSIHYL DOUBLE PRECISION, EXFOREXHYL DOUBLE PRECISION, VRSADJHYL DOUBLE PRECISION,
    NOTES BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_HY1_2 PRIMARY KEY (CO_CODE, YRC)
);

-- Consolidated quarterly results of a company, crores; columns named as in QUARTERLY but without
-- the suffix HYL, because the screener strips HYL, QCM and ACM for consolidated tables.
CREATE TABLE CONQUARTERLY (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL,   -- Quarter-end period code YYYYMM; YRC-100 is the same quarter a year earlier
    "YEAR"     INTEGER,            -- Financial year, four digits; must be quoted in SQL
    NOOFMONTHS INTEGER,            -- Quarter number 1 to 6, as in QUARTERLY
    NOM        INTEGER,            -- Number of months of the period
    GROSS_STO  DOUBLE PRECISION,   -- Gross sales, crores
    EXCIS_DUTY DOUBLE PRECISION,   -- Excise duty, crores
    STO        DOUBLE PRECISION,   -- Net sales, crores
    OINC       DOUBLE PRECISION,   -- Other income, crores
    TOTINC     DOUBLE PRECISION,   -- Total income, crores
    TOTEXP     DOUBLE PRECISION,   -- Total expenditure, crores
    OP         DOUBLE PRECISION,   -- Operating profit (PBIDT), crores
    "INT"      DOUBLE PRECISION,   -- Interest, crores; must be quoted in SQL
    GP         DOUBLE PRECISION,   -- Gross profit (PBDT), crores
    DEPN       DOUBLE PRECISION,   -- Depreciation, crores
    TAX        DOUBLE PRECISION,   -- Tax, crores
    FRBENTAX   DOUBLE PRECISION,   -- Fringe-benefit tax, crores
    DEFTAX     DOUBLE PRECISION,   -- Deferred tax, crores
    NP         DOUBLE PRECISION,   -- Net profit, crores
    PYADJ      DOUBLE PRECISION,   -- Prior-year adjustments and extraordinary items, crores
    EPS        DOUBLE PRECISION,   -- Earnings per share, rupees; three source columns (EPSHYL, EPSQCM, EPSACM) map to it
    BV         DOUBLE PRECISION,   -- Book value per share, rupees; twin of BVHYL
    DIV        DOUBLE PRECISION,   -- Dividend, per cent; twin of DIVHYL
    EQC        DOUBLE PRECISION,   -- Equity capital, crores
    RES        DOUBLE PRECISION,   -- Reserves and surplus, crores; twin of RESHYL
    FV         DOUBLE PRECISION,   -- Face value per share, rupees; rows with EPS * FV = 0 are left out by full-year queries
    ANPHNS     DOUBLE PRECISION,   -- Non-promoter holding, number of shares
    ANPHNP     DOUBLE PRECISION,   -- Non-promoter holding, per cent
    RMC        DOUBLE PRECISION,   -- Raw-material cost, crores
    STOCK_ADJ  DOUBLE PRECISION,   -- Stock adjustment, crores; value of production = STO + STOCK_ADJ
    PURTRGDS   DOUBLE PRECISION,   -- Purchase of traded goods, crores
    EMC        DOUBLE PRECISION,   -- Employee cost, crores
    POWER_FUEL DOUBLE PRECISION,   -- Power and fuel cost, crores
    SAC        DOUBLE PRECISION,   -- Selling and administration cost, crores
    PROVNOFF   DOUBLE PRECISION,   -- Provisions and write-offs, crores
    IMPARMENT  DOUBLE PRECISION,   -- Impairment, crores; the name is spelled so
    OTH_EXP    DOUBLE PRECISION,   -- Other expenses, crores
    CAPADEQ    DOUBLE PRECISION,   -- Capital adequacy ratio of banks, per cent
    EXSA       DOUBLE PRECISION,   -- Exceptional item: sale of assets, crores; twin of EXSAHYL
    EXSI       DOUBLE PRECISION,   -- Exceptional item: sale of investments, crores; twin of EXSIHYL
    EXFOREX    DOUBLE PRECISION,   -- Exceptional item: foreign exchange, crores; twin of EXFOREXHYL
    VRSADJ     DOUBLE PRECISION,   -- Exceptional item: voluntary-retirement adjustment, crores; twin of VRSADJHYL
    MININT2    DOUBLE PRECISION,   -- Minority interest, crores
    NPAMI      DOUBLE PRECISION,   -- Net profit after minority interest, crores; takes the place of NP
    NPHYL      DOUBLE PRECISION,   -- Same value as NP; the four-quarter cash-EPS query runs with QUARTERLY's name on this table too
    PYADJHYL   DOUBLE PRECISION,   -- Same value as PYADJ; read by the four-quarter cash-EPS query
    DEPNHYL    DOUBLE PRECISION,   -- Same value as DEPN; read by the four-quarter cash-EPS query
    NOTES      BLOB SUB_TYPE TEXT, -- Notes to the result; blank shows "No Data"
    CONSTRAINT PK_CONQUARTERLY PRIMARY KEY (CO_CODE, YRC)
);

-- Same columns as CONQUARTERLY. Consolidated half-yearly results: NOOFMONTHS 1 first half, 2
-- second half.
CREATE TABLE CONHY1_2 (
    CO_CODE INTEGER NOT NULL, YRC INTEGER NOT NULL, "YEAR" INTEGER, NOOFMONTHS INTEGER,
    NOM INTEGER, GROSS_STO DOUBLE PRECISION, EXCIS_DUTY DOUBLE PRECISION, STO DOUBLE PRECISION,
    OINC DOUBLE PRECISION, TOTINC DOUBLE PRECISION, TOTEXP DOUBLE PRECISION, OP DOUBLE PRECISION,
    "INT" DOUBLE PRECISION, GP DOUBLE PRECISION, DEPN DOUBLE PRECISION, TAX DOUBLE PRECISION,
    FRBENTAX DOUBLE PRECISION, DEFTAX DOUBLE PRECISION, NP DOUBLE PRECISION,
    PYADJ DOUBLE PRECISION, EPS DOUBLE PRECISION, BV DOUBLE PRECISION, DIV DOUBLE PRECISION,
    EQC DOUBLE PRECISION, RES DOUBLE PRECISION, FV DOUBLE PRECISION, ANPHNS DOUBLE PRECISION,
    ANPHNP DOUBLE PRECISION, RMC DOUBLE PRECISION, STOCK_ADJ DOUBLE PRECISION,
    PURTRGDS DOUBLE PRECISION, EMC DOUBLE PRECISION, POWER_FUEL DOUBLE PRECISION,
    SAC DOUBLE PRECISION, PROVNOFF DOUBLE PRECISION, IMPARMENT DOUBLE PRECISION,
    OTH_EXP DOUBLE PRECISION, CAPADEQ DOUBLE PRECISION, EXSA DOUBLE PRECISION,
    EXSI DOUBLE PRECISION, EXFOREX DOUBLE PRECISION, VRSADJ DOUBLE PRECISION,
    MININT2 DOUBLE PRECISION, NPAMI DOUBLE PRECISION, NPHYL DOUBLE PRECISION,
    PYADJHYL DOUBLE PRECISION, DEPNHYL DOUBLE PRECISION, NOTES BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_CONHY1_2 PRIMARY KEY (CO_CODE, YRC)
);
