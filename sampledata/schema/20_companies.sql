-- Companies and the masters that describe them.

-- One auditor of a company in one period. Must have no column CO_LNAME.
CREATE TABLE DBDBGAUD (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,     -- Period YYYYMM
    "YEAR"   INTEGER,              -- Financial year; must be quoted in SQL
    TYPE     VARCHAR(60) NOT NULL, -- Kind of auditor, shown as text
    AUD_CODE VARCHAR(30),          -- Auditor code
    AUD_NAME VARCHAR(255),         -- Auditor's name; AUD_CODE is looked up by it
    CONSTRAINT PK_DBDBGAUD PRIMARY KEY (CO_CODE, YRC, TYPE)
);

-- One director.
CREATE TABLE DBDDIRMA (
    DIR_CODE VARCHAR(30) NOT NULL, -- Director code
    DIR_NAME VARCHAR(255),         -- Name, equal to BOARDNEW.DIR_NAME and COMPDATA.CHAIRMAN; DIR_CODE is looked up by it
    CONSTRAINT PK_DBDDIRMA PRIMARY KEY (DIR_CODE)
);
CREATE INDEX IX_DBDDIRMA_DIR_NAME ON DBDDIRMA (DIR_NAME);

-- One directorship.
CREATE TABLE DIRHOLD (
    CO_CODE  INTEGER NOT NULL,
    DIR_CODE VARCHAR(30) NOT NULL, -- Director code
    CONSTRAINT PK_DIRHOLD PRIMARY KEY (CO_CODE, DIR_CODE)
);
CREATE INDEX IX_DIRHOLD_DIR_CODE ON DIRHOLD (DIR_CODE);

-- One industry. Joined unqualified with INDUSTRY and COMPDATA, which must have no column
-- DISP_TYPE or SECTOR.
CREATE TABLE INDMAS (
    IND_CODE  VARCHAR(30) NOT NULL, -- Industry code, new coding
    DISP_TYPE VARCHAR(20),          -- Display type, as NEWCOMPDATA.DISP_TYPE
    SECTOR    CHAR(1),              -- 'T' = a sector report exists
    CONSTRAINT PK_INDMAS PRIMARY KEY (IND_CODE)
);

-- One state in which a company is located.
CREATE TABLE LOCATION (
    CO_CODE    INTEGER NOT NULL,
    LOCN_STATE VARCHAR(30) NOT NULL, -- State code, two characters
    CONSTRAINT PK_LOCATION PRIMARY KEY (CO_CODE, LOCN_STATE)
);
CREATE INDEX IX_LOCATION_LOCN_STATE ON LOCATION (LOCN_STATE);

-- Further data of one company. Joined unqualified with MASTER and COMPDATA: beside CO_CODE and
-- CO_LNAME it must share no column name with them, above all not CO_NAME, ALIASMEMO or
-- IND_L_NAME.
CREATE TABLE NEWCOMPDATA (
    CO_CODE      INTEGER NOT NULL, -- Company code. The snapshot needs a row for every company
    CO_LNAME     VARCHAR(255),     -- Long name; sort column
    CO_SNAME     VARCHAR(255),     -- Short name, shown in the company selector
    CO_OLDNAME   VARCHAR(255),     -- Former name; empty = none
    LISTING_INFO CHAR(1),          -- 'T' = listed company, else 'F'
    PARENT_CODE  INTEGER,          -- Parent company of a subsidiary; NULL or 0 = none
    DISP_TYPE    VARCHAR(20),      -- Display type: 'GEN','BANK','FIN','FIIT'; upper-case, equal to the column TYPE of the layout tables
    AGM_DATE     TIMESTAMP,        -- Date of the annual general meeting, shown DD/MM/YYYY; may be NULL
    CONSTRAINT PK_NEWCOMPDATA PRIMARY KEY (CO_CODE)
);
CREATE INDEX IX_NEWCOMPDATA_PARENT_CODE ON NEWCOMPDATA (PARENT_CODE);
CREATE INDEX IX_NEWCOMPDATA_CO_LNAME ON NEWCOMPDATA (CO_LNAME);

-- One energy type (power and fuel).
CREATE TABLE PFMAS (
    CODE VARCHAR(30) NOT NULL, -- Code
    NAME VARCHAR(255),         -- Name; sort column
    TYPE VARCHAR(5),           -- 'B' = listed
    CONSTRAINT PK_PFMAS PRIMARY KEY (CODE)
);

-- One product of the product classification.
CREATE TABLE PRODMAS (
    PRCODEN VARCHAR(30) NOT NULL, -- Product code of digits, two per level
    PRNAME  VARCHAR(255),         -- Name; sort column
    CONSTRAINT PK_PRODMAS PRIMARY KEY (PRCODEN)
);
CREATE INDEX IX_PRODMAS_PRNAME ON PRODMAS (PRNAME);

-- One registrar of a company.
CREATE TABLE REGISTRAR (
    CO_CODE  INTEGER NOT NULL,     -- Company code; also joined with SCOREBOARD.SNO
    RCODE    VARCHAR(30) NOT NULL, -- Registrar code
    REG_CODE VARCHAR(30),          -- Same value as RCODE; both names are used
    CONSTRAINT PK_REGISTRAR PRIMARY KEY (CO_CODE, RCODE)
);
CREATE INDEX IX_REGISTRAR_REG_CODE ON REGISTRAR (REG_CODE);

-- One merger or acquisition of a company.
CREATE TABLE AMALGNEW (
    CO_CODE   INTEGER NOT NULL,
    SRDT      TIMESTAMP NOT NULL,    -- Record date, shown dd/mm/yyyy
    ACQ_NAME  VARCHAR(255),          -- Acquirer's name
    ACQ_RATIO VARCHAR(50),           -- Swap ratio, acquirer's part; shown as ACQ_RATIO:TAR_RATIO
    TAR_RATIO VARCHAR(50),           -- Swap ratio, target's part
    ACQ_FV    DOUBLE PRECISION,      -- Acquirer's face value
    ACQ_ISSPR DOUBLE PRECISION,      -- Acquirer's issue price
    ACQ_INT   VARCHAR(255),          -- Acquirer's interest, as text
    TAR_NAME  VARCHAR(255) NOT NULL, -- Target's name
    TAR_FV    DOUBLE PRECISION,      -- Target's face value
    PREMIUM   DOUBLE PRECISION,      -- Premium
    ALLOTDATE TIMESTAMP,             -- Allotment date, shown as stored
    ACQ_INST  VARCHAR(60),           -- Acquirer's instrument; shown as ACQ_INST:TAR_INST
    TAR_INST  VARCHAR(60),           -- Target's instrument
    CONSTRAINT PK_AMALGNEW PRIMARY KEY (CO_CODE, SRDT, TAR_NAME)
);

-- One banker of a company.
CREATE TABLE BANKERS (
    CO_CODE   INTEGER NOT NULL,
    BANK_CODE VARCHAR(30) NOT NULL, -- Bank code
    CONSTRAINT PK_BANKERS PRIMARY KEY (CO_CODE, BANK_CODE)
);
CREATE INDEX IX_BANKERS_BANK_CODE ON BANKERS (BANK_CODE);

-- One bank; also a look-up table (LNKTABLE) of template rows.
CREATE TABLE BANKMAS (
    BNK_CODE VARCHAR(30) NOT NULL, -- Bank code
    BNK_NAME VARCHAR(255),         -- Bank name; sort column
    CONSTRAINT PK_BANKMAS PRIMARY KEY (BNK_CODE)
);

-- History text of a company.
CREATE TABLE BIODATA (
    CO_CODE INTEGER NOT NULL,
    MEMO    BLOB SUB_TYPE TEXT, -- History text with line breaks
    CONSTRAINT PK_BIODATA PRIMARY KEY (CO_CODE)
);

-- One foreign collaborator of a company.
CREATE TABLE COLLABORATOR (
    CO_CODE   INTEGER NOT NULL,      -- Company code; joined with SCOREBOARD.SNO
    COLL_CTRY VARCHAR(30) NOT NULL,  -- Country code
    COLL_NAME VARCHAR(255) NOT NULL, -- Collaborator's name
    PERC_SH   DOUBLE PRECISION,      -- Share held, per cent: above 0 = Equity view, 0 = Technical view (never NULL)
    TECH      VARCHAR(255),          -- Technical remark; empty shows 'Technical'
    CONSTRAINT PK_COLLABORATOR PRIMARY KEY (CO_CODE, COLL_CTRY, COLL_NAME)
);
CREATE INDEX IX_COLLABORATOR_COLL_CTRY ON COLLABORATOR (COLL_CTRY);

-- One address of a company.
CREATE TABLE COMAD (
    CO_CODE  INTEGER NOT NULL,
    TYPE     VARCHAR(10) NOT NULL, -- Address kind: 'RGO' registered office, 'HOF' head office, 'PLN','COR','BRN','ADM','MKT','ROF','SAL'
    SERIALNO INTEGER NOT NULL,     -- Number within the kind; the head office shown has 1
    ADD1     VARCHAR(255),         -- Address line 1
    ADD2     VARCHAR(255),         -- Address line 2
    ADD3     VARCHAR(255),         -- Address line 3
    CITY     VARCHAR(120),         -- City
    PIN      VARCHAR(20),          -- Postal code; '0' = none
    ST_CODE  VARCHAR(30),          -- State code; also joined with DBDDISTM.ST_CODE
    TEL1     VARCHAR(120),         -- Telephone
    FAX1     VARCHAR(120),         -- Fax
    CONSTRAINT PK_COMAD PRIMARY KEY (CO_CODE, TYPE, SERIALNO)
);

-- One kind of address.
CREATE TABLE COMADTYP (
    TYPE   VARCHAR(10) NOT NULL, -- Kind code, as COMAD.TYPE
    DETAIL VARCHAR(120),         -- Description shown in the location selector
    CONSTRAINT PK_COMADTYP PRIMARY KEY (TYPE)
);

-- Background data of a company. Joined unqualified with MASTER and NEWCOMPDATA: all columns from
-- YRC_MTH on must exist only here, and IND_L_NAME must not exist here.
CREATE TABLE COMPDATA (
    CO_CODE   INTEGER NOT NULL, -- Company code; also the period column of template batches
    CO_LNAME  VARCHAR(255),     -- Company long name; list order of auditors' and directors' companies
    IND_CODE  VARCHAR(30),      -- Industry code, new coding (INDUSTRY.NEW_CODE)
    HSE_CODE  VARCHAR(30),      -- Business-house code; also found in HOUSEMAS.HSE_CODE
    FV        DOUBLE PRECISION, -- Face value, rupees
    YRC_MTH   VARCHAR(10),      -- Month of the financial year end, '01' to '12' ('00' or empty = none); sorted descending
    AUDITOR   VARCHAR(255),     -- Auditor's name, equal to DBDBGAUD.AUD_NAME
    CHAIRMAN  VARCHAR(255),     -- Chairman's name, equal to DBDDIRMA.DIR_NAME
    CO_SEC    VARCHAR(255),     -- Company secretary
    AGM_DT    TIMESTAMP,        -- AGM date; selected, not shown (NEWCOMPDATA.AGM_DATE is)
    BC_DT     VARCHAR(120),     -- Book-closure dates as text
    INC_DT    VARCHAR(20),      -- Year of incorporation as text
    INCORP_DT VARCHAR(40),      -- Date of incorporation as text
    COM_DT    VARCHAR(40),      -- Date of commencement; selected, not shown
    REGADD1   VARCHAR(255),     -- Registered address, line 1
    REGADD2   VARCHAR(255),     -- Registered address, line 2
    REGDIST   VARCHAR(120),     -- Registered address: city or district
    REGSTATE  VARCHAR(120),     -- Registered address: state
    REGPIN    VARCHAR(20),      -- Registered address: postal code
    TEL1      VARCHAR(120),     -- Telephone 1
    TEL2      VARCHAR(120),     -- Telephone 2; selected, not shown
    FAX1      VARCHAR(120),     -- Fax 1
    FAX2      VARCHAR(120),     -- Fax 2; selected, not shown
    EMAIL     VARCHAR(255),     -- E-mail address
    INTERNET  VARCHAR(255),     -- Web address; NULL or blank = no web site (the 'Website' node is disabled)
    CONSTRAINT PK_COMPDATA PRIMARY KEY (CO_CODE)
);

-- One country.
CREATE TABLE CTRYMAS (
    CTRY_CODE VARCHAR(30) NOT NULL, -- Country code
    CTRY_NAME VARCHAR(255),         -- Country name; sort column
    CONSTRAINT PK_CTRYMAS PRIMARY KEY (CTRY_CODE)
);

-- One NIC activity of a company. A company without a row shows no industry or group in the
-- trailing section.
CREATE TABLE DBDCNIC (
    CO_CODE  INTEGER NOT NULL,
    NIC_CODE VARCHAR(30),           -- NIC code, shown
    NAME     VARCHAR(255) NOT NULL, -- Activity name, also the item code of NIC ACTIVITIES
    CONSTRAINT PK_DBDCNIC PRIMARY KEY (CO_CODE, NAME)
);

-- One district of a state.
CREATE TABLE DBDDISTM (
    DIST_CODE VARCHAR(30),  -- District code as text with leading zeros, e.g. '0123'; rows with NULL are not listed
    DIST_NAME VARCHAR(255), -- District name; sort column
    ST_CODE   VARCHAR(30)   -- State code; joined with REGION.CODE2 and COMAD.ST_CODE
);
CREATE INDEX IX_DBDDISTM ON DBDDISTM (DIST_CODE);

-- One postal code; links COMAD.PIN to a district.
CREATE TABLE DBDPINM (
    PIN_CODE  VARCHAR(20) NOT NULL, -- Postal code
    DIST_CODE VARCHAR(30),          -- District code
    CONSTRAINT PK_DBDPINM PRIMARY KEY (PIN_CODE)
);

-- Number of employees of a company in one period.
CREATE TABLE EMPLOYEE (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL, -- Period YYYYMM; the latest is shown
    EMPCOUNT INTEGER,          -- Number of employees
    CONSTRAINT PK_EMPLOYEE PRIMARY KEY (CO_CODE, YRC)
);

-- One finished product that a company reports for a year.
CREATE TABLE FINPROD (
    CO_CODE  INTEGER NOT NULL,
    YRC      INTEGER NOT NULL,     -- Period YYYYMM; YRCLATEST.YRC_FINPROD holds each company's latest
    "YEAR"   INTEGER,              -- Financial year, four digits; must be quoted in SQL
    PRCODEN  VARCHAR(30) NOT NULL, -- Product code, 8 digits as text, digits only
    PRNAME   VARCHAR(255),         -- Product name; 'Excise Duty' and 'Others' are left out of the sales mix
    UOM      VARCHAR(60) NOT NULL, -- Unit of measure; rows with 'Rs.' are left out of the production section
    PER_SALE DOUBLE PRECISION,     -- Share of the company's sales, per cent; sort column
    INST     DOUBLE PRECISION,     -- Installed capacity; may be 0 or NULL
    PRODN    DOUBLE PRECISION,     -- Production; capacity utilisation = PRODN x 100 / INST
    SALEQTY  DOUBLE PRECISION,     -- Quantity sold; may be 0 or NULL
    SALEVAL  DOUBLE PRECISION,     -- Sales value, Rs crore; unit price in Rs = SALEVAL x 10000000 / SALEQTY
    CONSTRAINT PK_FINPROD PRIMARY KEY (CO_CODE, YRC, PRCODEN, UOM)
);
CREATE INDEX IX_FINPROD_PRCODEN ON FINPROD (PRCODEN);

-- One business house with its subgroup and house group. News is joined unqualified: no columns
-- DATE, CAPTION, SR_NO, PUBCODE here.
CREATE TABLE HOUSE (
    GRPCODE     INTEGER,              -- House-group code (level 1, key '2-')
    "GROUP"     VARCHAR(255),         -- House-group name (level 1); must be quoted in SQL
    GRPCODE1    INTEGER,              -- Subgroup code (level 2, key '3-'); also looked up for keys whose code begins with a digit
    GROUP1      VARCHAR(255),         -- Subgroup name (level 2)
    GROUP2CHECK VARCHAR(10),          -- 'T' = the subgroup's houses are shown; 'F' = the drill goes straight to the companies
    HOUSE       VARCHAR(30) NOT NULL, -- House code, begins with a letter, no '-', e.g. 'ABCD' (selector key '4-ABCD')
    HSE_NAME    VARCHAR(255),         -- House name; searched with LIKE, sort column
    CONSTRAINT PK_HOUSE PRIMARY KEY (HOUSE)
);
CREATE INDEX IX_HOUSE_HSE_NAME ON HOUSE (HSE_NAME);

-- Industry codes of one company in two codings. A company needs a row here to appear in fact
-- sheets.
CREATE TABLE INDCDATA (
    CO_CODE INTEGER NOT NULL,
    NEW335  VARCHAR(30),      -- Industry code, 335 coding (same value as MASTER.OIND_CODE)
    NEW109  VARCHAR(30),      -- Industry code, 109 coding, digits only
    CONSTRAINT PK_INDCDATA PRIMARY KEY (CO_CODE)
);
CREATE INDEX IX_INDCDATA_NEW335 ON INDCDATA (NEW335);
CREATE INDEX IX_INDCDATA_NEW109 ON INDCDATA (NEW109);

-- One industry with its place in the industry tree. INDCDATA, MASTER and INDMAS are joined
-- unqualified: no column CO_NAME, DISP_TYPE or SECTOR here.
CREATE TABLE INDUSTRY (
    OLD_CODE    VARCHAR(30) NOT NULL, -- Industry code as text without '-', e.g. '00000411' (index pseudo-industry, not clickable, left out of market returns)
    NEW_CODE    VARCHAR(30),          -- Industry code, 109 coding, digits only; equals NEWSCODE.IND_TYPE
    OLDSNAME    VARCHAR(255),         -- Short name; searched, sort column; the selector shows '6-' + name
    OLDLNAME    VARCHAR(255),         -- Long name
    CODEL0      INTEGER,              -- Code of the level-0 group (sector)
    LEVEL_0     VARCHAR(255),         -- Name of the level-0 group (sector)
    CODEL1      INTEGER,              -- Code of the level-1 group
    LEVEL_1     VARCHAR(255),         -- Name of the level-1 group
    LEVEL2CHECK CHAR(1),              -- 'T' = the level-1 group is divided further, 'F' = the drill goes to the companies
    CODEL2      INTEGER,              -- Code of the level-2 group
    LEVEL_2     VARCHAR(255),         -- Name of the level-2 group
    LEVEL3CHECK CHAR(1),              -- 'T'/'F' as LEVEL2CHECK, for the level-2 group
    CODEL3      INTEGER,              -- Code of the level-3 group
    LEVEL_3     VARCHAR(255),         -- Name of the level-3 group
    LEVEL4CHECK CHAR(1),              -- 'T'/'F' as LEVEL2CHECK, for the level-3 group
    LEVEL_4     VARCHAR(255),         -- Name of the industry itself, shown for a company; INDCDATA must not have it
    CONSTRAINT PK_INDUSTRY PRIMARY KEY (OLD_CODE)
);
CREATE INDEX IX_INDUSTRY_OLDSNAME ON INDUSTRY (OLDSNAME);
CREATE INDEX IX_INDUSTRY_NEW_CODE ON INDUSTRY (NEW_CODE);

-- One kind of rated instrument.
CREATE TABLE INSTRUMENT (
    SECTYPECOD VARCHAR(30) NOT NULL, -- Kind code
    SECTYPE    VARCHAR(255),         -- Name of the kind
    CONSTRAINT PK_INSTRUMENT PRIMARY KEY (SECTYPECOD)
);

-- One stock-exchange listing of a company.
CREATE TABLE LISTINGS (
    CO_CODE INTEGER NOT NULL,
    ST_CODE INTEGER NOT NULL, -- Exchange code
    CONSTRAINT PK_LISTINGS PRIMARY KEY (CO_CODE, ST_CODE)
);
CREATE INDEX IX_LISTINGS_ST_CODE ON LISTINGS (ST_CODE);

-- One company. Joined unqualified with many tables: no columns NAME, PRNAME, DATE, CAPTION, YRC,
-- TYPE or any SCOREBOARD name here.
CREATE TABLE MASTER (
    CO_CODE    INTEGER NOT NULL, -- Company code; key of every company table
    CO_NAME    VARCHAR(255),     -- Company name; sort column; NEWCOMPDATA, NEWSCODE, SEBI and the news tables must not have it
    LNAME      VARCHAR(255),     -- Company long name; article tables (AGM, SECTOR ...) must not have it
    SC_NAME    VARCHAR(255),     -- Short company name; selected, not shown
    ALIASMEMO  VARCHAR(2000),    -- All names of the company, '+NAME1+NAME2+' (one '+' before each and at the end)
    SC_CODE    VARCHAR(30),      -- BSE scrip code; NULL = not listed on BSE
    SC_GROUP   VARCHAR(10),      -- BSE share group: 'A','B1','B2','B','Z'; 'B2' and 'B' count as one group
    SYMBOL     VARCHAR(50),      -- NSE symbol, equal to DERIVATIVES.SYMBOL; NULL = not listed on NSE
    QX_SYMBOL  VARCHAR(60),      -- Trading symbol
    ISIN       VARCHAR(20),      -- ISIN
    BLOOM_BSE  VARCHAR(40),      -- Bloomberg code, BSE
    BLOOM_NSE  VARCHAR(40),      -- Bloomberg code, NSE
    RTERS_BSE  VARCHAR(40),      -- Reuters code, BSE
    RTERS_NSE  VARCHAR(40),      -- Reuters code, NSE
    FV         DOUBLE PRECISION, -- Face value, rupees
    OIND_CODE  VARCHAR(30),      -- Industry code, 335 coding
    IND_CODE   VARCHAR(30),      -- Holds the same value as OIND_CODE (both names are used); chooses the peers
    IND_S_NAME VARCHAR(255),     -- Industry short name
    IND_L_NAME VARCHAR(255),     -- Industry long name; also read unqualified beside COMPDATA and NEWCOMPDATA, which must not have it
    SECT_NAME  VARCHAR(255),     -- Sector name
    HSE_CODE   VARCHAR(30),      -- Business-house code
    HSE_S_NAME VARCHAR(255),     -- Business-house short name
    HSE_L_NAME VARCHAR(255),     -- Business-house long name
    BSE_SENSEX CHAR(1),          -- Index flag: 'Y' = member. There is one such column per INDEXMAS.INDEX_NAME that is no 'BSE -
    BSE_100    CHAR(1),
    BSE_200    CHAR(1),
    BSE_500    CHAR(1),
    NSE        CHAR(1),
    NSE_NIFTY  CHAR(1),
    CONSTRAINT PK_MASTER PRIMARY KEY (CO_CODE)
);
CREATE INDEX IX_MASTER_CO_NAME ON MASTER (CO_NAME);
CREATE INDEX IX_MASTER_IND_CODE ON MASTER (IND_CODE);
CREATE INDEX IX_MASTER_HSE_CODE ON MASTER (HSE_CODE);
CREATE INDEX IX_MASTER_SYMBOL ON MASTER (SYMBOL);

-- One credit rating of an instrument of a company.
CREATE TABLE RATINGDATA (
    CO_CODE    INTEGER NOT NULL,
    RATDATE    TIMESTAMP NOT NULL, -- Rating date
    SECTYPE    VARCHAR(30),        -- Kind of instrument
    RATINGCODE INTEGER NOT NULL,   -- Rating code
    RATINGBY   VARCHAR(255),       -- Rating agency, equal to RATINGMASTER.RATINGBY
    AMOUNT     DOUBLE PRECISION,   -- Rated amount; cast to DECIMAL(18,2) or (16,2)
    CONSTRAINT PK_RATINGDATA PRIMARY KEY (CO_CODE, RATDATE, RATINGCODE)
);
CREATE INDEX IX_RATINGDATA_RATINGCODE ON RATINGDATA (RATINGCODE);

-- One rating grade of one agency.
CREATE TABLE RATINGMASTER (
    RATINGCODE INTEGER NOT NULL,   -- Rating code
    RATING     VARCHAR(255),       -- Rating text, e.g. 'AA'; sort column
    RATINGBY   VARCHAR(255),       -- Rating agency
    NOTES      BLOB SUB_TYPE TEXT, -- Explanation of the rating
    CONSTRAINT PK_RATINGMASTER PRIMARY KEY (RATINGCODE)
);

-- One raw material that a company reports for a year.
CREATE TABLE RAWPROD (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL,     -- Period YYYYMM; YRCLATEST.YRC_RAWPROD holds each company's latest
    "YEAR"  INTEGER,              -- Financial year, four digits; must be quoted in SQL
    PRCODEN VARCHAR(30) NOT NULL, -- Product code, same form as FINPROD.PRCODEN; equals COMMUSERS.HSCODES
    PRNAME  VARCHAR(255),         -- Raw-material name; 'Excise Duty' and 'Others' are left out of the raw-material mix
    UOM     VARCHAR(60) NOT NULL, -- Unit of measure; rows with 'Rs.' are left out of the production section
    QTY     DOUBLE PRECISION,     -- Quantity consumed; may be 0
    "VALUE" DOUBLE PRECISION,     -- Value consumed, Rs crore; cost per unit in Rs = VALUE x 10000000 / QTY; must be quoted in SQL
    CONSTRAINT PK_RAWPROD PRIMARY KEY (CO_CODE, YRC, PRCODEN, UOM)
);
CREATE INDEX IX_RAWPROD_PRCODEN ON RAWPROD (PRCODEN);

-- One state with its region.
CREATE TABLE REGION (
    CODE1  INTEGER,              -- Region code (selector key '2-'); rows with NULL are not listed
    LEVEL1 VARCHAR(255),         -- Region name
    CODE2  VARCHAR(30) NOT NULL, -- State code, exactly two characters (selector key '3-')
    LEVEL2 VARCHAR(255),         -- State name
    CONSTRAINT PK_REGION PRIMARY KEY (CODE2)
);

-- One share registrar and transfer agent.
CREATE TABLE REGMAS (
    REG_CODE     VARCHAR(30) NOT NULL, -- Registrar code, joined with REGISTRAR.REG_CODE
    RCODE        VARCHAR(30),          -- Holds the same value as REG_CODE; joined with REGISTRAR.RCODE
    REG_NAME     VARCHAR(255),         -- Name; sort column
    REG_ADD1     VARCHAR(255),         -- Address line 1
    REG_ADD2     VARCHAR(255),         -- Address line 2
    REG_ADD3     VARCHAR(255),         -- Address line 3
    REG_ADD4     VARCHAR(255),         -- Address line 4
    REG_TEL      VARCHAR(120),         -- Telephone
    REG_FAX      VARCHAR(120),         -- Fax
    REG_EMAIL    VARCHAR(255),         -- E-mail
    REG_INTERNET VARCHAR(255),         -- Web address
    CONSTRAINT PK_REGMAS PRIMARY KEY (REG_CODE)
);

-- Score-board figures of a covered company. Columns YRC to RLFYPE, with 'cmpr/bv' as field 18,
-- are the 28 fact-sheet fields in order; MASTER, INDUSTRY, HOUSE, COMAD, REGION must have none
-- of these names.
CREATE TABLE SCOREBOARD (
    SNO      INTEGER NOT NULL, -- Company code (= CO_CODE of the other tables)
    CN       VARCHAR(255),     -- Company name; sort column
    YRC      INTEGER,          -- Field 1: period YYYYMM of the figures; above 0 = counted
    EQC      DOUBLE PRECISION, -- Field 2: equity capital, Rs crore
    GBL      DOUBLE PRECISION, -- Field 3: gross block, Rs crore
    STO      DOUBLE PRECISION, -- Field 4: net sales of the year, Rs crore
    NP       DOUBLE PRECISION, -- Field 5: net profit of the year, Rs crore
    PATS     DOUBLE PRECISION, -- Field 6: profit after tax to sales, per cent
    DIVP     DOUBLE PRECISION, -- Field 7: dividend, per cent
    BV       DOUBLE PRECISION, -- Field 8: book value per share; 0 = left out of house, industry and 'cmpr/bv' sheets
    CEPS     DOUBLE PRECISION, -- Field 9: cash earnings per share
    EPS      DOUBLE PRECISION, -- Field 10: earnings per share; at least 1 (industry: above 0) to count in the P/E
    CMPR     DOUBLE PRECISION, -- Field 11: current market price
    CMPRDATE TIMESTAMP,        -- Field 12: date of the price, shown dd/mm/yyyy
    HI52     DOUBLE PRECISION, -- Field 13: 52-week high
    LO52     DOUBLE PRECISION, -- Field 14: 52-week low
    MKTCAP   DOUBLE PRECISION, -- Field 15: market capitalisation, Rs crore
    PCEPS    DOUBLE PRECISION, -- Field 16: price to cash earnings
    APE      DOUBLE PRECISION, -- Field 17: P/E on NPHY; recomputed as MKTCAP / NPHY
    QTRYRC   INTEGER,          -- Field 19: latest quarter YYYYMM
    QTRSTO   DOUBLE PRECISION, -- Field 20: sales of the latest quarter, Rs crore
    NPHY     DOUBLE PRECISION, -- Field 21: net profit of the year on its first basis, Rs crore; divisor of APE
    QTRGR    DOUBLE PRECISION, -- Field 22: net-profit growth of the latest quarter over the one before, per cent
    PQTRYRC  INTEGER,          -- Field 23: quarter before the latest, YYYYMM
    RLFYSTO  DOUBLE PRECISION, -- Field 24: sales of the last four quarters, Rs crore
    RLFYNP   DOUBLE PRECISION, -- Field 25: net profit of the last four quarters, Rs crore
    PQTRGR   DOUBLE PRECISION, -- Field 26: the same of the quarter before, per cent
    RLFYEPS  DOUBLE PRECISION, -- Field 27: EPS of the last four quarters; at least 1 (industry: above 0) to count in RLFYPE
    RLFYPE   DOUBLE PRECISION, -- Field 28: P/E on RLFYNP; recomputed as MKTCAP / RLFYNP
    CONSTRAINT PK_SCOREBOARD PRIMARY KEY (SNO)
);

-- One stock exchange.
CREATE TABLE STEXMAS (
    STK_CODE INTEGER NOT NULL, -- Exchange code: 1 BSE, 23 NSE; 25 and 26 are left out of every list
    STK_NAME VARCHAR(255),     -- Exchange name; sort column
    CONSTRAINT PK_STEXMAS PRIMARY KEY (STK_CODE)
);

-- One business house.
CREATE TABLE HOUSEMAS (
    HSE_CODE VARCHAR(30) NOT NULL, -- House code
    HSE_NAME VARCHAR(255),         -- House name
    CONSTRAINT PK_HOUSEMAS PRIMARY KEY (HSE_CODE)
);
