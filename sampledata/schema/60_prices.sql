-- Share prices, volumes, equity, shareholding and funds.

-- One fund house.
CREATE TABLE DBDMCOMP (
    CO_CODE INTEGER NOT NULL, -- Fund-house code, equal to MOVFUND.MF_COCODE
    LNAME   VARCHAR(255),     -- Name; sort column
    CONSTRAINT PK_DBDMCOMP PRIMARY KEY (CO_CODE)
);

-- One fund of a fund house; only fund houses with a row here are listed.
CREATE TABLE DBDMFM (
    MF_COCODE INTEGER  -- Fund-house code
);

-- Close-price and market-cap totals and averages of a company over six periods, BSE and NSE.
CREATE TABLE AVGCLSMCP (
    CO_CODE   INTEGER NOT NULL,
    "DATE"    TIMESTAMP,        -- Date up to which the figures run; must be quoted in SQL
    WSUMCLOS  DOUBLE PRECISION, -- BSE weekly total close price
    WAVGCLOS  DOUBLE PRECISION, -- BSE weekly average close price per trading day
    WSUMMCAP  DOUBLE PRECISION, -- BSE weekly total market capitalisation
    WAVGMCAP  DOUBLE PRECISION, -- BSE weekly average market capitalisation per trading day
    WDAY      DOUBLE PRECISION, -- BSE weekly number of trading days
    FSUMCLOS  DOUBLE PRECISION, -- BSE fortnightly total close price
    FAVGCLOS  DOUBLE PRECISION, -- BSE fortnightly average close price per trading day
    FSUMMCAP  DOUBLE PRECISION, -- BSE fortnightly total market capitalisation
    FAVGMCAP  DOUBLE PRECISION, -- BSE fortnightly average market capitalisation per trading day
    FDAY      DOUBLE PRECISION, -- BSE fortnightly number of trading days
    MSUMCLOS  DOUBLE PRECISION, -- BSE monthly total close price
    MAVGCLOS  DOUBLE PRECISION, -- BSE monthly average close price per trading day
    MSUMMCAP  DOUBLE PRECISION, -- BSE monthly total market capitalisation
    MAVGMCAP  DOUBLE PRECISION, -- BSE monthly average market capitalisation per trading day
    MDAY      DOUBLE PRECISION, -- BSE monthly number of trading days
    QSUMCLOS  DOUBLE PRECISION, -- BSE quarterly total close price
    QAVGCLOS  DOUBLE PRECISION, -- BSE quarterly average close price per trading day
    QSUMMCAP  DOUBLE PRECISION, -- BSE quarterly total market capitalisation
    QAVGMCAP  DOUBLE PRECISION, -- BSE quarterly average market capitalisation per trading day
    QDAY      DOUBLE PRECISION, -- BSE quarterly number of trading days
    HSUMCLOS  DOUBLE PRECISION, -- BSE half-yearly total close price
    HAVGCLOS  DOUBLE PRECISION, -- BSE half-yearly average close price per trading day
    HSUMMCAP  DOUBLE PRECISION, -- BSE half-yearly total market capitalisation
    HAVGMCAP  DOUBLE PRECISION, -- BSE half-yearly average market capitalisation per trading day
    HDAY      DOUBLE PRECISION, -- BSE half-yearly number of trading days
    YSUMCLOS  DOUBLE PRECISION, -- BSE yearly total close price
    YAVGCLOS  DOUBLE PRECISION, -- BSE yearly average close price per trading day
    YSUMMCAP  DOUBLE PRECISION, -- BSE yearly total market capitalisation
    YAVGMCAP  DOUBLE PRECISION, -- BSE yearly average market capitalisation per trading day
    YDAY      DOUBLE PRECISION, -- BSE yearly number of trading days
    WNSUMCLOS DOUBLE PRECISION, -- NSE weekly total close price
    WNAVGCLOS DOUBLE PRECISION, -- NSE weekly average close price per trading day
    WNSUMMCAP DOUBLE PRECISION, -- NSE weekly total market capitalisation
    WNAVGMCAP DOUBLE PRECISION, -- NSE weekly average market capitalisation per trading day
    WNDAY     DOUBLE PRECISION, -- NSE weekly number of trading days
    FNSUMCLOS DOUBLE PRECISION, -- NSE fortnightly total close price
    FNAVGCLOS DOUBLE PRECISION, -- NSE fortnightly average close price per trading day
    FNSUMMCAP DOUBLE PRECISION, -- NSE fortnightly total market capitalisation
    FNAVGMCAP DOUBLE PRECISION, -- NSE fortnightly average market capitalisation per trading day
    FNDAY     DOUBLE PRECISION, -- NSE fortnightly number of trading days
    MNSUMCLOS DOUBLE PRECISION, -- NSE monthly total close price
    MNAVGCLOS DOUBLE PRECISION, -- NSE monthly average close price per trading day
    MNSUMMCAP DOUBLE PRECISION, -- NSE monthly total market capitalisation
    MNAVGMCAP DOUBLE PRECISION, -- NSE monthly average market capitalisation per trading day
    MNDAY     DOUBLE PRECISION, -- NSE monthly number of trading days
    QNSUMCLOS DOUBLE PRECISION, -- NSE quarterly total close price
    QNAVGCLOS DOUBLE PRECISION, -- NSE quarterly average close price per trading day
    QNSUMMCAP DOUBLE PRECISION, -- NSE quarterly total market capitalisation
    QNAVGMCAP DOUBLE PRECISION, -- NSE quarterly average market capitalisation per trading day
    QNDAY     DOUBLE PRECISION, -- NSE quarterly number of trading days
    HNSUMCLOS DOUBLE PRECISION, -- NSE half-yearly total close price
    HNAVGCLOS DOUBLE PRECISION, -- NSE half-yearly average close price per trading day
    HNSUMMCAP DOUBLE PRECISION, -- NSE half-yearly total market capitalisation
    HNAVGMCAP DOUBLE PRECISION, -- NSE half-yearly average market capitalisation per trading day
    HNDAY     DOUBLE PRECISION, -- NSE half-yearly number of trading days
    YNSUMCLOS DOUBLE PRECISION, -- NSE yearly total close price
    YNAVGCLOS DOUBLE PRECISION, -- NSE yearly average close price per trading day
    YNSUMMCAP DOUBLE PRECISION, -- NSE yearly total market capitalisation
    YNAVGMCAP DOUBLE PRECISION, -- NSE yearly average market capitalisation per trading day
    YNDAY     DOUBLE PRECISION, -- NSE yearly number of trading days
    CONSTRAINT PK_AVGCLSMCP PRIMARY KEY (CO_CODE)
);

-- Deliverable-volume totals and averages of a company over six periods, BSE and NSE.
CREATE TABLE AVGDELVOL (
    CO_CODE   INTEGER NOT NULL,
    "DATE"    TIMESTAMP,        -- Date up to which the figures run; must be quoted in SQL
    WSUMDELV  DOUBLE PRECISION, -- BSE weekly total deliverable volume
    WAVGDELV  DOUBLE PRECISION, -- BSE weekly average deliverable volume per trading day
    WDAY      DOUBLE PRECISION, -- BSE weekly number of trading days
    FSUMDELV  DOUBLE PRECISION, -- BSE fortnightly total deliverable volume
    FAVGDELV  DOUBLE PRECISION, -- BSE fortnightly average deliverable volume per trading day
    FDAY      DOUBLE PRECISION, -- BSE fortnightly number of trading days
    MSUMDELV  DOUBLE PRECISION, -- BSE monthly total deliverable volume
    MAVGDELV  DOUBLE PRECISION, -- BSE monthly average deliverable volume per trading day
    MDAY      DOUBLE PRECISION, -- BSE monthly number of trading days
    QSUMDELV  DOUBLE PRECISION, -- BSE quarterly total deliverable volume
    QAVGDELV  DOUBLE PRECISION, -- BSE quarterly average deliverable volume per trading day
    QDAY      DOUBLE PRECISION, -- BSE quarterly number of trading days
    HSUMDELV  DOUBLE PRECISION, -- BSE half-yearly total deliverable volume
    HAVGDELV  DOUBLE PRECISION, -- BSE half-yearly average deliverable volume per trading day
    HDAY      DOUBLE PRECISION, -- BSE half-yearly number of trading days
    YSUMDELV  DOUBLE PRECISION, -- BSE yearly total deliverable volume
    YAVGDELV  DOUBLE PRECISION, -- BSE yearly average deliverable volume per trading day
    YDAY      DOUBLE PRECISION, -- BSE yearly number of trading days
    WNSUMDELV DOUBLE PRECISION, -- NSE weekly total deliverable volume
    WNAVGDELV DOUBLE PRECISION, -- NSE weekly average deliverable volume per trading day
    WNDAY     DOUBLE PRECISION, -- NSE weekly number of trading days
    FNSUMDELV DOUBLE PRECISION, -- NSE fortnightly total deliverable volume
    FNAVGDELV DOUBLE PRECISION, -- NSE fortnightly average deliverable volume per trading day
    FNDAY     DOUBLE PRECISION, -- NSE fortnightly number of trading days
    MNSUMDELV DOUBLE PRECISION, -- NSE monthly total deliverable volume
    MNAVGDELV DOUBLE PRECISION, -- NSE monthly average deliverable volume per trading day
    MNDAY     DOUBLE PRECISION, -- NSE monthly number of trading days
    QNSUMDELV DOUBLE PRECISION, -- NSE quarterly total deliverable volume
    QNAVGDELV DOUBLE PRECISION, -- NSE quarterly average deliverable volume per trading day
    QNDAY     DOUBLE PRECISION, -- NSE quarterly number of trading days
    HNSUMDELV DOUBLE PRECISION, -- NSE half-yearly total deliverable volume
    HNAVGDELV DOUBLE PRECISION, -- NSE half-yearly average deliverable volume per trading day
    HNDAY     DOUBLE PRECISION, -- NSE half-yearly number of trading days
    YNSUMDELV DOUBLE PRECISION, -- NSE yearly total deliverable volume
    YNAVGDELV DOUBLE PRECISION, -- NSE yearly average deliverable volume per trading day
    YNDAY     DOUBLE PRECISION, -- NSE yearly number of trading days
    CONSTRAINT PK_AVGDELVOL PRIMARY KEY (CO_CODE)
);

-- Trades and turnover totals and averages of a company over six periods, BSE and NSE.
CREATE TABLE AVGTRDTVR (
    CO_CODE  INTEGER NOT NULL,
    "DATE"   TIMESTAMP,        -- Date up to which the figures run; must be quoted in SQL
    WSUMTRD  DOUBLE PRECISION, -- BSE weekly total number of trades
    WAVGTRD  DOUBLE PRECISION, -- BSE weekly average number of trades per trading day
    WSUMVAL  DOUBLE PRECISION, -- BSE weekly total turnover
    WAVGVAL  DOUBLE PRECISION, -- BSE weekly average turnover per trading day
    WDAY     DOUBLE PRECISION, -- BSE weekly number of trading days
    FSUMTRD  DOUBLE PRECISION, -- BSE fortnightly total number of trades
    FAVGTRD  DOUBLE PRECISION, -- BSE fortnightly average number of trades per trading day
    FSUMVAL  DOUBLE PRECISION, -- BSE fortnightly total turnover
    FAVGVAL  DOUBLE PRECISION, -- BSE fortnightly average turnover per trading day
    FDAY     DOUBLE PRECISION, -- BSE fortnightly number of trading days
    MSUMTRD  DOUBLE PRECISION, -- BSE monthly total number of trades
    MAVGTRD  DOUBLE PRECISION, -- BSE monthly average number of trades per trading day
    MSUMVAL  DOUBLE PRECISION, -- BSE monthly total turnover
    MAVGVAL  DOUBLE PRECISION, -- BSE monthly average turnover per trading day
    MDAY     DOUBLE PRECISION, -- BSE monthly number of trading days
    QSUMTRD  DOUBLE PRECISION, -- BSE quarterly total number of trades
    QAVGTRD  DOUBLE PRECISION, -- BSE quarterly average number of trades per trading day
    QSUMVAL  DOUBLE PRECISION, -- BSE quarterly total turnover
    QAVGVAL  DOUBLE PRECISION, -- BSE quarterly average turnover per trading day
    QDAY     DOUBLE PRECISION, -- BSE quarterly number of trading days
    HSUMTRD  DOUBLE PRECISION, -- BSE half-yearly total number of trades
    HAVGTRD  DOUBLE PRECISION, -- BSE half-yearly average number of trades per trading day
    HSUMVAL  DOUBLE PRECISION, -- BSE half-yearly total turnover
    HAVGVAL  DOUBLE PRECISION, -- BSE half-yearly average turnover per trading day
    HDAY     DOUBLE PRECISION, -- BSE half-yearly number of trading days
    YSUMTRD  DOUBLE PRECISION, -- BSE yearly total number of trades
    YAVGTRD  DOUBLE PRECISION, -- BSE yearly average number of trades per trading day
    YSUMVAL  DOUBLE PRECISION, -- BSE yearly total turnover
    YAVGVAL  DOUBLE PRECISION, -- BSE yearly average turnover per trading day
    YDAY     DOUBLE PRECISION, -- BSE yearly number of trading days
    WNSUMTRD DOUBLE PRECISION, -- NSE weekly total number of trades
    WNAVGTRD DOUBLE PRECISION, -- NSE weekly average number of trades per trading day
    WNSUMVAL DOUBLE PRECISION, -- NSE weekly total turnover
    WNAVGVAL DOUBLE PRECISION, -- NSE weekly average turnover per trading day
    WNDAY    DOUBLE PRECISION, -- NSE weekly number of trading days
    FNSUMTRD DOUBLE PRECISION, -- NSE fortnightly total number of trades
    FNAVGTRD DOUBLE PRECISION, -- NSE fortnightly average number of trades per trading day
    FNSUMVAL DOUBLE PRECISION, -- NSE fortnightly total turnover
    FNAVGVAL DOUBLE PRECISION, -- NSE fortnightly average turnover per trading day
    FNDAY    DOUBLE PRECISION, -- NSE fortnightly number of trading days
    MNSUMTRD DOUBLE PRECISION, -- NSE monthly total number of trades
    MNAVGTRD DOUBLE PRECISION, -- NSE monthly average number of trades per trading day
    MNSUMVAL DOUBLE PRECISION, -- NSE monthly total turnover
    MNAVGVAL DOUBLE PRECISION, -- NSE monthly average turnover per trading day
    MNDAY    DOUBLE PRECISION, -- NSE monthly number of trading days
    QNSUMTRD DOUBLE PRECISION, -- NSE quarterly total number of trades
    QNAVGTRD DOUBLE PRECISION, -- NSE quarterly average number of trades per trading day
    QNSUMVAL DOUBLE PRECISION, -- NSE quarterly total turnover
    QNAVGVAL DOUBLE PRECISION, -- NSE quarterly average turnover per trading day
    QNDAY    DOUBLE PRECISION, -- NSE quarterly number of trading days
    HNSUMTRD DOUBLE PRECISION, -- NSE half-yearly total number of trades
    HNAVGTRD DOUBLE PRECISION, -- NSE half-yearly average number of trades per trading day
    HNSUMVAL DOUBLE PRECISION, -- NSE half-yearly total turnover
    HNAVGVAL DOUBLE PRECISION, -- NSE half-yearly average turnover per trading day
    HNDAY    DOUBLE PRECISION, -- NSE half-yearly number of trading days
    YNSUMTRD DOUBLE PRECISION, -- NSE yearly total number of trades
    YNAVGTRD DOUBLE PRECISION, -- NSE yearly average number of trades per trading day
    YNSUMVAL DOUBLE PRECISION, -- NSE yearly total turnover
    YNAVGVAL DOUBLE PRECISION, -- NSE yearly average turnover per trading day
    YNDAY    DOUBLE PRECISION, -- NSE yearly number of trading days
    CONSTRAINT PK_AVGTRDTVR PRIMARY KEY (CO_CODE)
);

-- Traded-volume totals and averages of a company over six periods, BSE and NSE.
CREATE TABLE AVGVOL (
    CO_CODE   INTEGER NOT NULL,
    "DATE"    TIMESTAMP,        -- Date up to which the figures run; must be quoted in SQL
    WBSUMVOL  DOUBLE PRECISION, -- BSE weekly total volume
    WBAVGVOL  DOUBLE PRECISION, -- BSE weekly average volume per trading day
    WBNODAYS  DOUBLE PRECISION, -- BSE weekly number of trading days
    FBSUMVOL  DOUBLE PRECISION, -- BSE fortnightly total volume
    FBAVGVOL  DOUBLE PRECISION, -- BSE fortnightly average volume per trading day
    FBNODAYS  DOUBLE PRECISION, -- BSE fortnightly number of trading days
    MBSUMVOL  DOUBLE PRECISION, -- BSE monthly total volume
    MBAVGVOL  DOUBLE PRECISION, -- BSE monthly average volume per trading day
    MBNODAYS  DOUBLE PRECISION, -- BSE monthly number of trading days
    QBSUMVOL  DOUBLE PRECISION, -- BSE quarterly total volume
    QBAVGVOL  DOUBLE PRECISION, -- BSE quarterly average volume per trading day
    QBNODAYS  DOUBLE PRECISION, -- BSE quarterly number of trading days
    HBSUMVOL  DOUBLE PRECISION, -- BSE half-yearly total volume
    HBAVGVOL  DOUBLE PRECISION, -- BSE half-yearly average volume per trading day
    HBNODAYS  DOUBLE PRECISION, -- BSE half-yearly number of trading days
    YBSUMVOL  DOUBLE PRECISION, -- BSE yearly total volume
    YBAVGMVOL DOUBLE PRECISION, -- BSE yearly average volume per trading day
    YBNODAYS  DOUBLE PRECISION, -- BSE yearly number of trading days
    WNSUMVOL  DOUBLE PRECISION, -- NSE weekly total volume
    WNAVGVOL  DOUBLE PRECISION, -- NSE weekly average volume per trading day
    WNNODAYS  DOUBLE PRECISION, -- NSE weekly number of trading days
    FNSUMVOL  DOUBLE PRECISION, -- NSE fortnightly total volume
    FNAVGVOL  DOUBLE PRECISION, -- NSE fortnightly average volume per trading day
    FNNODAYS  DOUBLE PRECISION, -- NSE fortnightly number of trading days
    MNSUMVOL  DOUBLE PRECISION, -- NSE monthly total volume
    MNAVGVOL  DOUBLE PRECISION, -- NSE monthly average volume per trading day
    MNNODAYS  DOUBLE PRECISION, -- NSE monthly number of trading days
    QNSUMVOL  DOUBLE PRECISION, -- NSE quarterly total volume
    QNAVGVOL  DOUBLE PRECISION, -- NSE quarterly average volume per trading day
    QNNODAYS  DOUBLE PRECISION, -- NSE quarterly number of trading days
    HNSUMVOL  DOUBLE PRECISION, -- NSE half-yearly total volume
    HNAVGVOL  DOUBLE PRECISION, -- NSE half-yearly average volume per trading day
    HNNODAYS  DOUBLE PRECISION, -- NSE half-yearly number of trading days
    YNSUMVOL  DOUBLE PRECISION, -- NSE yearly total volume
    YNAVGMVOL DOUBLE PRECISION, -- NSE yearly average volume per trading day
    YNNODAYS  DOUBLE PRECISION, -- NSE yearly number of trading days
    CONSTRAINT PK_AVGVOL PRIMARY KEY (CO_CODE)
);

-- Beta of a company for a year.
CREATE TABLE BETA (
    CO_CODE INTEGER NOT NULL, -- Company code; joined with AG.CO_CODE
    YRC     INTEGER NOT NULL, -- Period YYYYMM; joined with AG.YRC
    BETA    DOUBLE PRECISION, -- Beta; the column is named like its table
    CONSTRAINT PK_BETA PRIMARY KEY (CO_CODE, YRC)
);

-- One bonus issue of a company.
CREATE TABLE BONUS (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL, -- Period YYYYMM, or only YYYY (month 03 is then added); sort column
    "YEAR"  INTEGER,          -- Year shown; must be quoted in SQL
    RATIO   VARCHAR(50),      -- Bonus ratio as text, e.g. '1:1'
    BV      DOUBLE PRECISION, -- Book value
    EPS     DOUBLE PRECISION, -- Earnings per share
    CONSTRAINT PK_BONUS PRIMARY KEY (CO_CODE, YRC)
);

-- One bulk deal on the BSE; data table of BSE_BULK_DISP_FMT (only CO_CODE is fixed).
CREATE TABLE BSE_BULK (
    CO_CODE   INTEGER NOT NULL,
    DEAL_DATE TIMESTAMP NOT NULL,    -- Date of the deal; must be TIMESTAMP to be shown dd/mm/yyyy
    CLIENT    VARCHAR(255) NOT NULL, -- Buyer or seller
    DEAL_TYPE VARCHAR(10),           -- 'BUY' or 'SELL'
    QTY       BIGINT,                -- Shares traded; BIGINT is shown without decimals
    PRICE     FLOAT,                 -- Price, rupees; only the type FLOAT is shown with two decimals
    CONSTRAINT PK_BSE_BULK PRIMARY KEY (CO_CODE, DEAL_DATE, CLIENT)
);

-- Same columns as LATESTEQC. Consolidated figures, read through GENDISPFMT rows whose FIELDFROM
-- or DISPLNKFLD contains 'cons'.
CREATE TABLE CONSLATESTEQC (
    CO_CODE INTEGER NOT NULL, YRCFIN INTEGER, YRC INTEGER, "YEAR" INTEGER, PRICEDATE TIMESTAMP,
    ST_EXCHNG VARCHAR(10), LATEQC DOUBLE PRECISION, LATRES DOUBLE PRECISION, FV DOUBLE PRECISION,
    DLYPRICE DOUBLE PRECISION, MCAP DOUBLE PRECISION, DLYPERAT DOUBLE PRECISION,
    DIVYIELD DOUBLE PRECISION, LATBV DOUBLE PRECISION, LATEPS DOUBLE PRECISION,
    HIGH52 DOUBLE PRECISION, HIGHDATE TIMESTAMP, LOW52 DOUBLE PRECISION, LOWDATE TIMESTAMP,
    NSEPRICE DOUBLE PRECISION, NSEMCAP DOUBLE PRECISION, NHIGH52 DOUBLE PRECISION,
    NLOW52 DOUBLE PRECISION,
    CONSTRAINT PK_CONSLATESTEQC PRIMARY KEY (CO_CODE)
);

-- One futures or option contract of a company on one trading day. The trading day is TIMESTAMP:
-- no column DATE here.
CREATE TABLE DERIVATIVES (
    CO_CODE     INTEGER NOT NULL,
    SYMBOL      VARCHAR(50),               -- NSE symbol; must equal the company's MASTER.SYMBOL
    "TIMESTAMP" TIMESTAMP NOT NULL,        -- Trading day at midnight; equals the price table's DATE; must be quoted in SQL
    INSTRUMENT  VARCHAR(20) NOT NULL,      -- 'FUTIDX' index future, 'FUTSTK' stock future, 'OPTIDX' index option, 'OPTSTK' stock option
    EXPIRY_DT   TIMESTAMP NOT NULL,        -- Expiry date
    OPTION      VARCHAR(10) NOT NULL,      -- 'CE'/'PE' call/put on an index, 'CA'/'PA' call/put on a stock, 'XX' future (first letter 'X')
    STRIKE_PR   DOUBLE PRECISION NOT NULL, -- Strike price; 0 for futures, never NULL (NULL rows are not listed)
    "OPEN"      DOUBLE PRECISION,          -- Opening price; must be quoted in SQL
    HIGH        DOUBLE PRECISION,          -- Highest price
    LOW         DOUBLE PRECISION,          -- Lowest price
    "CLOSE"     DOUBLE PRECISION,          -- Closing price; the price table has a CLOSE too; must be quoted in SQL
    SETTLE_PR   DOUBLE PRECISION,          -- Settlement price
    CONTRACTS   DOUBLE PRECISION,          -- Number of contracts traded
    VAL_INLAKH  DOUBLE PRECISION,          -- Traded value, Rs lakh
    OPEN_INT    DOUBLE PRECISION,          -- Open interest
    CHG_IN_OI   DOUBLE PRECISION,          -- Change in open interest
    CONSTRAINT PK_DERIVATIVES PRIMARY KEY (CO_CODE, "TIMESTAMP", INSTRUMENT, EXPIRY_DT, OPTION, STRIKE_PR)
);

-- BSE prices of a company or index on one trading day; company 6 must have rows (it gives the
-- latest date), 20558 (Sensex) a row for every day.
CREATE TABLE DLYPRICEBSE (
    CO_CODE    INTEGER NOT NULL,   -- Company code, or index code: 20558 Sensex, 21559 BSE 200, 21555 Capital Goods, 21554 FMCG
    "DATE"     TIMESTAMP NOT NULL, -- Trading day at midnight, no time part; must be quoted in SQL
    "OPEN"     DOUBLE PRECISION,   -- Opening price, rupees; must be quoted in SQL
    HIGH       DOUBLE PRECISION,   -- Highest price
    LOW        DOUBLE PRECISION,   -- Lowest price
    "CLOSE"    DOUBLE PRECISION,   -- Adjusted closing price or index level; must be quoted in SQL
    VOLUME     DOUBLE PRECISION,   -- Shares traded
    TRADES     DOUBLE PRECISION,   -- Number of trades; read by the price procedures
    NET_TURNOV DOUBLE PRECISION,   -- Net turnover, rupees; average price = NET_TURNOV / (VOLUME x FACTOR)
    FACTOR     DOUBLE PRECISION,   -- Adjustment factor, never 0; unadjusted close = CLOSE x FACTOR
    DMCAP      DOUBLE PRECISION,   -- Market capitalisation of the day, Rs crore
    "RETURN"   DOUBLE PRECISION,
    CONSTRAINT PK_DLYPRICEBSE PRIMARY KEY (CO_CODE, "DATE")
);

-- Same columns as DLYPRICEBSE. NSE prices; index codes 20559 (Nifty, a row for every day),
-- 26753,27176,22115,22116,26768,26771,26769,24484,22113,22114.
CREATE TABLE DLYPRICENSE (
    CO_CODE INTEGER NOT NULL, "DATE" TIMESTAMP NOT NULL, "OPEN" DOUBLE PRECISION,
    HIGH DOUBLE PRECISION, LOW DOUBLE PRECISION, "CLOSE" DOUBLE PRECISION,
    VOLUME DOUBLE PRECISION, TRADES DOUBLE PRECISION, NET_TURNOV DOUBLE PRECISION,
    FACTOR DOUBLE PRECISION, DMCAP DOUBLE PRECISION, "RETURN" DOUBLE PRECISION,
    CONSTRAINT PK_DLYPRICENSE PRIMARY KEY (CO_CODE, "DATE")
);

-- One change of a company's equity capital.
CREATE TABLE EQTYHIS (
    CO_CODE  INTEGER,
    YRC      INTEGER,            -- Period YYYYMM; first sort column
    EQTYASON TIMESTAMP,          -- Date of the change; may be NULL; second sort column
    EQTY     DOUBLE PRECISION,   -- Equity capital
    REMARKS  VARCHAR(1000),      -- Kind of change; first line of the notes window
    PREMIUM  DOUBLE PRECISION,   -- Premium
    RATION   DOUBLE PRECISION,   -- Left part of the ratio 'RATION : RATIOD'
    RATIOD   DOUBLE PRECISION,   -- Right part of the ratio
    NOTES    BLOB SUB_TYPE TEXT  -- Notes text; not NULL shows a 'Notes' cell that opens it
);
CREATE INDEX IX_EQTYHIS ON EQTYHIS (CO_CODE, EQTYASON);

-- One market index or BSE share group.
CREATE TABLE INDEXMAS (
    INDEX_NAME VARCHAR(100) NOT NULL, -- Name of a flag column of MASTER ('BSE_SENSEX' preselected
    CO_CODE    INTEGER,               -- Index code in the price tables; 0 = no prices (not in the index combo)
    CONSTRAINT PK_INDEXMAS PRIMARY KEY (INDEX_NAME)
);

-- Same columns as BSE_BULK. Bulk deals on the NSE; data table of NSE_BULK_DISP_FMT.
CREATE TABLE NSE_BULK (
    CO_CODE INTEGER NOT NULL, DEAL_DATE TIMESTAMP NOT NULL, CLIENT VARCHAR(255) NOT NULL,
    DEAL_TYPE VARCHAR(10), QTY BIGINT, PRICE FLOAT,
    CONSTRAINT PK_NSE_BULK PRIMARY KEY (CO_CODE, DEAL_DATE, CLIENT)
);

-- One portfolio statement of a mutual-fund scheme.
CREATE TABLE PFLAT (
    MF_SCHCODE INTEGER NOT NULL,   -- Scheme code; joined with MOVFUND
    CDATE      TIMESTAMP NOT NULL, -- Portfolio date; must equal MOVFUND.INVDATE
    ENDDATE    TIMESTAMP,          -- Month-end date; the two latest distinct values of the table are shown
    "GROUP"    INTEGER,            -- 1 = counted; MOVFUND has this column too; must be quoted in SQL
    CONSTRAINT PK_PFLAT PRIMARY KEY (MF_SCHCODE, CDATE)
);

-- Latest market capitalisation of a company; only companies with a row here count in the sector
-- statements.
CREATE TABLE BDLYMCAP (
    CO_CODE    INTEGER NOT NULL,
    SECTORCODE INTEGER,          -- Sector of the company
    CDATE      TIMESTAMP,        -- Date of the figures
    TMCAP      DOUBLE PRECISION, -- Market capitalisation, Rs crore; sort column
    TPRICE     DOUBLE PRECISION, -- Latest share price, rupees
    WMCVAR     DOUBLE PRECISION, -- Week-to-date variance, per cent
    MMCVAR     DOUBLE PRECISION, -- Month-to-date variance, per cent
    QMCVAR     DOUBLE PRECISION, -- Quarter-to-date variance, per cent
    YMCVAR     DOUBLE PRECISION, -- Year-to-date variance, per cent
    CONSTRAINT PK_BDLYMCAP PRIMARY KEY (CO_CODE)
);

-- One mutual-fund scheme.
CREATE TABLE DBDSCHM (
    MF_SCHCODE INTEGER NOT NULL, -- Scheme code
    SCH_NAME   VARCHAR(255),     -- Scheme name; sort column
    MF_COCODE  INTEGER,          -- Fund house
    CONSTRAINT PK_DBDSCHM PRIMARY KEY (MF_SCHCODE)
);

-- Holding of one company's shares by one fund scheme at one portfolio date.
CREATE TABLE MOVFUND (
    CO_CODE    INTEGER NOT NULL,   -- Code of the company held
    MF_COCODE  INTEGER,            -- Fund house
    MF_SCHCODE INTEGER NOT NULL,   -- Scheme code
    INVDATE    TIMESTAMP NOT NULL, -- Portfolio date at midnight; must equal PFLAT.CDATE
    MKTVALUE   DOUBLE PRECISION,   -- Market value, crores; summed
    NO_SHARES  DOUBLE PRECISION,   -- Number of shares held; summed and shown as text
    PERC_HOLD  DOUBLE PRECISION,   -- Per cent held; summed
    "GROUP"    INTEGER,            -- 1 = counted
    IND_CODE   VARCHAR(30),        -- Industry code of the company held, coded like INDCDATA.NEW109; filtered by an IN list
    CONSTRAINT PK_MOVFUND PRIMARY KEY (MF_SCHCODE, CO_CODE, INVDATE)
);
CREATE INDEX IX_MOVFUND_CO_CODE ON MOVFUND (CO_CODE);

-- Price data of a company at period ends; needs a row for every AG.YRC, CAG.YRC, QUARTERLY.YRC
-- and HY3.YRC that is shown.
CREATE TABLE HILOW (
    CO_CODE INTEGER NOT NULL,
    YRC     INTEGER NOT NULL, -- Period code YYYYMM (quarter and year ends); joined with AG, CAG, QUARTERLY and HY3
    "YEAR"  INTEGER,          -- Financial year, four digits; the latest row from a given year on gives FACTOR
    FACTOR  DOUBLE PRECISION, -- Share adjustment factor (bonus, split); per-share figures are divided by it
    "CLOSE" DOUBLE PRECISION, -- Closing share price of the period, rupees; must be quoted in SQL
    MCAP    DOUBLE PRECISION, -- Market capitalisation at the period end, crores
    CLOSEPE DOUBLE PRECISION, -- Price-earnings ratio at the closing price
    CONSTRAINT PK_HILOW PRIMARY KEY (CO_CODE, YRC)
);

-- Latest market and equity data, one row per company and one for the Nifty (20559). Must NOT
-- have columns RES, SLOAN, TOTOLOAN. TLATESTIEQC in SQL is an alias of this table.
CREATE TABLE LATESTEQC (
    CO_CODE   INTEGER NOT NULL, -- Company code; 20559 is the Nifty, whose NSEPRICE is the index level
    YRCFIN    INTEGER,          -- Latest financial period code YYYYMM
    YRC       INTEGER,          -- Same value as YRCFIN; period column that the screener joins and sorts by
    "YEAR"    INTEGER,          -- Four-digit year of YRCFIN; period column of the screener's Aggregate mode; must be quoted in SQL
    PRICEDATE TIMESTAMP,        -- Date of the latest price, no time part; may be null; SQL computes PRICEDATE-365
    ST_EXCHNG VARCHAR(10),      -- The company's exchange: 'BSE', 'NSE' or 'OTH' (no price screens); empty reads as BSE
    LATEQC    DOUBLE PRECISION, -- Latest equity capital, crores; the word LATEQC in layout FIELDNAMEs is replaced by this value
    LATRES    DOUBLE PRECISION, -- Latest reserves, crores; net worth = LATEQC + LATRES
    FV        DOUBLE PRECISION, -- Face value per share, rupees
    DLYPRICE  DOUBLE PRECISION, -- Latest BSE price, rupees
    MCAP      DOUBLE PRECISION, -- Market capitalisation (BSE), crores
    DLYPERAT  DOUBLE PRECISION, -- Latest price-earnings ratio (BSE)
    DIVYIELD  DOUBLE PRECISION, -- Dividend yield, per cent
    LATBV     DOUBLE PRECISION, -- Latest book value per share, rupees
    LATEPS    DOUBLE PRECISION, -- Latest EPS of the trailing twelve months, rupees
    HIGH52    DOUBLE PRECISION, -- 52-week high (BSE), rupees; SQL casts it to DECIMAL(16,2)
    HIGHDATE  TIMESTAMP,        -- Date of the 52-week high
    LOW52     DOUBLE PRECISION, -- 52-week low (BSE), rupees; a divisor; SQL casts it to DECIMAL(16,2)
    LOWDATE   TIMESTAMP,        -- Date of the 52-week low
    NSEPRICE  DOUBLE PRECISION, -- Latest NSE price, rupees; for company 20559 the Nifty level
    NSEMCAP   DOUBLE PRECISION, -- Market capitalisation (NSE), crores; may be named in GENDISPFMT.DISPLNKFLD
    NHIGH52   DOUBLE PRECISION, -- 52-week high (NSE), rupees
    NLOW52    DOUBLE PRECISION, -- 52-week low (NSE), rupees
    CONSTRAINT PK_LATESTEQC PRIMARY KEY (CO_CODE)
);

-- Delivered part of a company's traded volume on one BSE trading day; only days that also have a
-- DLYPRICEBSE row are listed.
CREATE TABLE BSE_DELIVERY (
    CO_CODE    INTEGER NOT NULL,
    "DATE"     TIMESTAMP NOT NULL, -- Trading day, no time part; equals DLYPRICEBSE."DATE"; TIMESTAMP so that it is shown dd/mm/yyyy
    QTY_TRADED BIGINT,             -- Shares traded; BIGINT, because a floating type would be shown "0.00"
    QTY_DELIVE BIGINT,             -- Shares delivered
    CHANGE_PER FLOAT,              -- Delivered share of the traded volume, per cent
    CONSTRAINT PK_BSE_DELIVERY PRIMARY KEY (CO_CODE, "DATE")
);

-- Delivered part of a company's traded volume on one NSE trading day; as BSE_DELIVERY, but the
-- date column is TR_DATE.
CREATE TABLE NSE_DELIVERY (
    CO_CODE    INTEGER NOT NULL,
    TR_DATE    TIMESTAMP NOT NULL, -- Trading day, no time part; equals DLYPRICENSE."DATE"
    QTY_TRADED BIGINT,             -- Shares traded
    QTY_DELIVE BIGINT,             -- Shares delivered
    CHANGE_PER FLOAT,              -- Delivered share of the traded volume, per cent
    CONSTRAINT PK_NSE_DELIVERY PRIMARY KEY (CO_CODE, TR_DATE)
);

-- Shareholding pattern of a company at one reporting date, older format; number of shares
-- (NS...) and per cent (N...).
CREATE TABLE HOLDINGSIND (
    CO_CODE    INTEGER NOT NULL,
    "DATE"     TIMESTAMP NOT NULL, -- Reporting date without time part; must be quoted in SQL
    YRC        INTEGER,            -- Quarter code YYYYMM of the date; joined with LATESTEQC.YRCFIN
    NSPROMOTER DOUBLE PRECISION,   -- Promoters, number of shares
    NSHOLDIN_C DOUBLE PRECISION,   -- Holding company, number of shares
    NSFORN_TOT DOUBLE PRECISION,   -- Total foreign, number of shares
    NSINST_TOT DOUBLE PRECISION,   -- Total institutions, number of shares
    NSGOVT_TOT DOUBLE PRECISION,   -- Total government, number of shares
    NSSUBS_COS DOUBLE PRECISION,   -- Subsidiary companies, number of shares
    NSOTHER_CO DOUBLE PRECISION,   -- Other companies, number of shares
    NSPUBLIC   DOUBLE PRECISION,   -- Public, number of shares
    NSEMPLOYEE DOUBLE PRECISION,   -- Employees, number of shares
    NSTRUST    DOUBLE PRECISION,   -- Trusts, number of shares
    NSOTHERS   DOUBLE PRECISION,   -- Others, number of shares
    NSNPDIR    DOUBLE PRECISION,   -- Non-promoter directors, number of shares
    NTOTSHARE  DOUBLE PRECISION,   -- Total number of shares
    NPROMOTER  DOUBLE PRECISION,   -- Promoters, per cent
    NHOLDING_C DOUBLE PRECISION,   -- Holding company, per cent; added to NPROMOTER for the promoters' total
    NFORN_TOT  DOUBLE PRECISION,   -- Total foreign, per cent
    NINST_TO   DOUBLE PRECISION,   -- Total institutions, per cent; the name ends in TO
    NGOVT_TOT  DOUBLE PRECISION,   -- Total government, per cent
    NSUBS_COS  DOUBLE PRECISION,   -- Subsidiary companies, per cent
    NOTHER_COS DOUBLE PRECISION,   -- Other companies, per cent
    NPUBLIC    DOUBLE PRECISION,   -- Public, per cent
    NEMPLOYEE  DOUBLE PRECISION,   -- Employees, per cent
    NTRUST     DOUBLE PRECISION,   -- Trusts, per cent
    NOTHERS    DOUBLE PRECISION,   -- Others, per cent
    NNPDIR     DOUBLE PRECISION,   -- Non-promoter directors, per cent
    NPMGT      DOUBLE PRECISION,   -- Total per cent (row " Totals")
    CONSTRAINT PK_HOLDINGSIND PRIMARY KEY (CO_CODE, "DATE")
);

-- Shareholding pattern of a company at one quarter-end date, newer format; N... Number of
-- shares, P... Per cent, H... Shareholders, D... Demat shares.
CREATE TABLE NEWSHPA (
    CO_CODE   INTEGER NOT NULL,
    "DATE"    TIMESTAMP NOT NULL, -- Quarter-end date without time part; must be quoted in SQL
    YRC       INTEGER,            -- Quarter code YYYYMM of the date; joined with QUARTERLY.YRC, AG.YRC and LATESTEQC.YRCFIN
    NPFSUBTOT DOUBLE PRECISION,   -- Foreign promoters, number of shares
    NPMSUBTOT DOUBLE PRECISION,   -- Indian promoters, number of shares
    NPISUBTOT DOUBLE PRECISION,   -- Institutions, number of shares
    NPSUBTOT  DOUBLE PRECISION,   -- Non-institutions, number of shares
    NCUST     DOUBLE PRECISION,   -- Custodians against depository receipts, number of shares
    NGRTOTAL  DOUBLE PRECISION,   -- Grand total, number of shares; divided by 10000000 for crore shares, so DOUBLE PRECISION
    PPFSUBTOT DOUBLE PRECISION,   -- Foreign promoters, per cent
    PPMSUBTOT DOUBLE PRECISION,   -- Indian promoters, per cent
    PPISUBTOT DOUBLE PRECISION,   -- Institutions, per cent
    PPSUBTOT  DOUBLE PRECISION,   -- Non-institutions, per cent
    PCUST     DOUBLE PRECISION,   -- Custodians against depository receipts, per cent
    PGRTOTAL  DOUBLE PRECISION,   -- Grand total, per cent
    HPFSUBTOT DOUBLE PRECISION,   -- Foreign promoters, number of shareholders
    HPMSUBTOT DOUBLE PRECISION,   -- Indian promoters, number of shareholders
    HPISUBTOT DOUBLE PRECISION,   -- Institutions, number of shareholders
    HPSUBTOT  DOUBLE PRECISION,   -- Non-institutions, number of shareholders
    HGRTOTAL  DOUBLE PRECISION,   -- Grand total, number of shareholders
    DPFSUBTOT DOUBLE PRECISION,   -- Foreign promoters, demat shares
    DPMSUBTOT DOUBLE PRECISION,   -- Indian promoters, demat shares
    DPISUBTOT DOUBLE PRECISION,   -- Institutions, demat shares
    DPSUBTOT  DOUBLE PRECISION,   -- Non-institutions, demat shares
    DGRTOTAL  DOUBLE PRECISION,   -- Grand total, demat shares
    CONSTRAINT PK_NEWSHPA PRIMARY KEY (CO_CODE, "DATE")
);

-- One named holder of more than one per cent of a company at one reporting date; the same dates
-- as HOLDINGSIND and NEWSHPA.
CREATE TABLE SHP1PER (
    CO_CODE    INTEGER NOT NULL,
    "DATE"     TIMESTAMP NOT NULL,    -- Reporting date without time part; the server formats it as mm/dd/yyyy; must be quoted in SQL
    NAME       VARCHAR(255) NOT NULL, -- Holder's name; rows of several dates are joined on it; sort and group column
    PERSTAKE   DOUBLE PRECISION,      -- Stake, per cent; only rows above 1 are read
    NOOFSHARES DOUBLE PRECISION,      -- Number of shares held
    CONSTRAINT PK_SHP1PER PRIMARY KEY (CO_CODE, "DATE", NAME)
);

-- Latest ten BSE price dates of a company, newest first; also rows for the index companies 20558
-- and 20559; the period table of DLYPRICEBSE.
CREATE TABLE LATBSE (
    CO_CODE INTEGER NOT NULL,
    LATEST  TIMESTAMP,        -- Latest DLYPRICEBSE."DATE"; a template's period text "LATEST - n" subtracts n days
    LATEST1 TIMESTAMP,        -- Price date 1 before the latest
    LATEST2 TIMESTAMP,        -- Price date 2 before the latest
    LATEST3 TIMESTAMP,        -- Price date 3 before the latest
    LATEST4 TIMESTAMP,        -- Price date 4 before the latest
    LATEST5 TIMESTAMP,        -- Price date 5 before the latest
    LATEST6 TIMESTAMP,        -- Price date 6 before the latest
    LATEST7 TIMESTAMP,        -- Price date 7 before the latest
    LATEST8 TIMESTAMP,        -- Price date 8 before the latest
    LATEST9 TIMESTAMP,        -- Price date 9 before the latest
    CONSTRAINT PK_LATBSE PRIMARY KEY (CO_CODE)
);

-- Same columns as LATBSE. Latest ten NSE price dates; the period table of DLYPRICENSE.
CREATE TABLE LATNSE (
    CO_CODE INTEGER NOT NULL, LATEST TIMESTAMP, LATEST1 TIMESTAMP, LATEST2 TIMESTAMP,
    LATEST3 TIMESTAMP, LATEST4 TIMESTAMP, LATEST5 TIMESTAMP, LATEST6 TIMESTAMP, LATEST7 TIMESTAMP,
    LATEST8 TIMESTAMP, LATEST9 TIMESTAMP,
    CONSTRAINT PK_LATNSE PRIMARY KEY (CO_CODE)
);

-- Same columns as LATBSE. Latest ten reporting dates of NEWSHPA and HOLDINGSIND;
-- TABLEPREFIX.YRCTABLENAME of those two tables.
CREATE TABLE LATSHP (
    CO_CODE INTEGER NOT NULL, LATEST TIMESTAMP, LATEST1 TIMESTAMP, LATEST2 TIMESTAMP,
    LATEST3 TIMESTAMP, LATEST4 TIMESTAMP, LATEST5 TIMESTAMP, LATEST6 TIMESTAMP, LATEST7 TIMESTAMP,
    LATEST8 TIMESTAMP, LATEST9 TIMESTAMP,
    CONSTRAINT PK_LATSHP PRIMARY KEY (CO_CODE)
);
